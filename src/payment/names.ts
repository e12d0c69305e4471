import { toggleSourceAccountBox } from "../funds/paymentSource.ts";
import { makeBiller } from "./biller.ts";
import { electric } from "./billers/electric.ts";
import { electricTuition } from "./billers/electricTuition.ts";
import { postpaid } from "./billers/postpaid.ts";
import { transport } from "./billers/transport.ts";
import { vietCapital } from "./billers/vietCapital.ts";
import { saveInfo } from "./confirm/saveOptions.ts";

const BILLERS = [electric, electricTuition, postpaid, transport, vietCapital];

/** What native and markup call here. */
export const paymentNames = (): Record<string, unknown> => ({
  ...Object.fromEntries(BILLERS.map((biller) => [biller.tag, makeBiller(biller)])),
  SourceAmount: { toggleSourceAccountBox },
  Verify: { saveInfo },
});
