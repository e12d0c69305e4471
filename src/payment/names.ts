import "./payment.css";
import { type BILLERS, CATEGORYCODE } from "../core/constants.ts";
import { makeBiller, makePaymentService } from "./biller.ts";
import { electric } from "./billers/electric.ts";
import { flatsByBill, flatsByPeriod } from "./billers/flats/flats.ts";
import { askOperators } from "./billers/flats/operators.ts";
import { contracts } from "./billers/insurance/contracts.ts";
import { insurance } from "./billers/insurance/premiums.ts";
import { lotteryCompany } from "./billers/lottery/company.ts";
import { lotteryShop } from "./billers/lottery/shop.ts";
import { postpaid } from "./billers/postpaid.ts";
import { providerChooser } from "./billers/providerChooser.ts";
import { admissionFees } from "./billers/schools/admissionFees.ts";
import { electricTuition } from "./billers/schools/electricTuition.ts";
import { schoolFees } from "./billers/schools/schoolFees.ts";
import { studentTuition } from "./billers/schools/studentTuition.ts";
import { universityTuition } from "./billers/schools/universityTuition.ts";
import { transport } from "./billers/transport.ts";
import { vietCapital } from "./billers/vietCapital.ts";
import { saveInfo } from "./confirm/saveOptions.ts";
import { openListProviders } from "./query/provider.ts";

/** What native and markup call here. */
export const names = {
  UIPayElectric: makeBiller(electric),
  UIPayElectricTuition: makeBiller(electricTuition),
  UIPayPostpaid: makeBiller(postpaid),
  UIPayTransport: makeBiller(transport),
  UIPayVietCapital: makeBiller(vietCapital),
  UIPayPrudential: makeBiller(insurance),
  UIPayDaiiChi: makeBiller(contracts),
  UIPayVEZ: makeBiller(schoolFees),
  UIPayHAUI1: makeBiller(admissionFees),
  UIPayHAUI2: makeBiller(universityTuition),
  UIPayHLAPart: makeBiller(flatsByPeriod),
  UIPayOtherApart: makeBiller(flatsByBill),
  UIPaySouthLottery: makeBiller(lotteryCompany),
  UIPayNEU: makeBiller(studentTuition, { D_PAYBILL_VIETLOTT: lotteryShop }),
  UIPayTuition: makePaymentService(
    providerChooser,
    { openListProviders },
    { [CATEGORYCODE.FLATS]: { ...providerChooser, hasMinimum: undefined, askProviders: askOperators } },
  ),
  Verify: { saveInfo },
} satisfies Record<(typeof BILLERS)[keyof typeof BILLERS] | "Verify", object>;
