/*
 * Answers the page's reads and writes of settings, each addressed by a group and a name. Writes go
 * to the phone's storage and leave the table of defaults as it is; reads look in storage first, so
 * a written value hides its default.
 */
import { MINIMUMS } from "../bank/payment/providers.ts";
import type { Phone } from "../phone.ts";
import type { ShellPart } from "./plugin.ts";

/** The bank's settings for the app, by "group/name". */
const CONFIGURED: Record<string, string | undefined> = {
  "CONTACT_MRVH/CONFIG_CONTACT_MRVH": JSON.stringify({
    address: "Tầng 3, số 18 phố Vĩnh An, Hà Nội",
    support: "7:00 – 22:00",
    hotline: "1900 555 012",
    email: "hotro@moravo.example",
  }),
  "Ma_doc/Ma_doc": "<script|<iframe",
  "WARNING_ACCOUNT_OVD/WARNING_ACCOUNT_OVD_LOAN":
    "Tài khoản nhận tiền đang có hạn mức thấu chi. Tiền vay sẽ trả phần thấu chi trước. Quý khách có muốn tiếp tục?",
  "FEED_BACK_CONFIG/MAX_SIZE_IMAGE": "5000",
  "FEED_BACK_CONFIG/MAX_NUMBER_IMAGE": "5",
  "SHARE_TIME_SEARCH/shareTimeSearch": "90",
  ...Object.fromEntries(Object.entries(MINIMUMS).map(([provider, minimum]) => [`${provider}/MIN_PAYMENT_BILL`, minimum])),
};

/** Makes native's actions for the bank's settings. The answer for a setting that doesn't exist is "NOT_FOUND". */
export const makeConfigActions = (phone: Phone) =>
  ({
    AppPlugin: {
      getMobileConfig: ([{ parCode, parName }]) => {
        const name = `${parCode}/${parName}`;
        // `??` passes over missing entries only, so a stored empty text still wins over the
        // default.
        const parValue = phone.storage.getItem(`phone.config.${name}`) ?? CONFIGURED[name];
        // A setting that is found comes as a list with one record, such as `parValue` "90" for
        // "SHARE_TIME_SEARCH/shareTimeSearch".
        return parValue === undefined ? "NOT_FOUND" : [{ parCode, parName, parValue, status: "A" }];
      },
      setMobileConfig: ([{ parCode, parName, parValue }]) => {
        // The key must be built exactly as in `getMobileConfig`, or the written value is never
        // read back.
        phone.storage.setItem(`phone.config.${parCode}/${parName}`, parValue);
        return "OK";
      },
    },
  }) satisfies ShellPart;
