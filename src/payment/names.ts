import "./payment.css";
import { type BILLERS, CATEGORYCODE } from "../core/constants.ts";
import { makeBillerService, makeServiceWithTaps } from "./biller.ts";
import { electric } from "./billers/electric.ts";
import { flatsByBill, flatsByPeriod } from "./billers/flats/flats.ts";
import { fetchOperators } from "./billers/flats/operators.ts";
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
import { saveAndGoHome } from "./confirm/saveOptions.ts";
import { openProviderList } from "./query/provider.ts";

/** The functions of payment that native and views call by name. */
export const names = {
  UIPayElectric: makeBillerService(electric),
  UIPayElectricTuition: makeBillerService(electricTuition),
  UIPayPostpaid: makeBillerService(postpaid),
  UIPayTransport: makeBillerService(transport),
  UIPayVietCapital: makeBillerService(vietCapital),
  UIPayPrudential: makeBillerService(insurance),
  UIPayDaiiChi: makeBillerService(contracts),
  UIPayVEZ: makeBillerService(schoolFees),
  UIPayHAUI1: makeBillerService(admissionFees),
  UIPayHAUI2: makeBillerService(universityTuition),
  UIPayHLAPart: makeBillerService(flatsByPeriod),
  UIPayOtherApart: makeBillerService(flatsByBill),
  UIPaySouthLottery: makeBillerService(lotteryCompany),
  UIPayNEU: makeBillerService(studentTuition, { D_PAYBILL_VIETLOTT: lotteryShop }),
  UIPayTuition: makeServiceWithTaps(
    providerChooser,
    { openListProviders: openProviderList },
    { [CATEGORYCODE.FLATS]: { ...providerChooser, hasMinimum: undefined, fetchProviders: fetchOperators } },
  ),
  Verify: { saveInfo: saveAndGoHome },
} satisfies Record<(typeof BILLERS)[keyof typeof BILLERS] | "Verify", object>;
