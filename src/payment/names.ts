import "./payment.css";
import { makeBiller, makeService } from "./biller.ts";
import { admissionFees } from "./billers/admissionFees.ts";
import { electric } from "./billers/electric.ts";
import { electricTuition } from "./billers/electricTuition.ts";
import { insurance } from "./billers/insurance.ts";
import { lotteryShop } from "./billers/lotteryShop.ts";
import { postpaid } from "./billers/postpaid.ts";
import { providerChooser } from "./billers/providerChooser.ts";
import { schoolFees } from "./billers/schoolFees.ts";
import { studentTuition } from "./billers/studentTuition.ts";
import { transport } from "./billers/transport.ts";
import { universityTuition } from "./billers/universityTuition.ts";
import { vietCapital } from "./billers/vietCapital.ts";
import { saveInfo } from "./confirm/saveOptions.ts";
import { contracts } from "./partners/contracts.ts";
import { flatsByBill, flatsByPeriod } from "./partners/flats.ts";
import { lotteryCompany } from "./partners/lotteryCompany.ts";
import { askOperators } from "./partners/operators.ts";
import { openListProviders } from "./query/provider.ts";

/** Each is called by its tag. */
const BILLERS = [
  ...[electric, electricTuition, postpaid, transport, vietCapital, insurance, schoolFees, admissionFees, universityTuition],
  ...[flatsByPeriod, flatsByBill, contracts, lotteryCompany],
];

/** What native and markup call here. */
export const names = {
  ...Object.fromEntries(BILLERS.map((biller) => [biller.tag, makeBiller(biller)])),
  UIPayNEU: makeBiller(studentTuition, { D_PAYBILL_VIETLOTT: lotteryShop }),
  UIPayTuition: makeService(
    providerChooser,
    { openListProviders },
    { D_PAYBILL_APARTMENT: { ...providerChooser, askProviders: askOperators } },
  ),
  Verify: { saveInfo },
};
