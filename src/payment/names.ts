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

/** What native and markup call here. A biller's name is also its tag. */
export const names = {
  UIPayElectric: makeBiller(electric),
  UIPayElectricTuition: makeBiller(electricTuition),
  UIPayPostpaid: makeBiller(postpaid),
  UIPayTransport: makeBiller(transport),
  UIPayVietCapital: makeBiller(vietCapital),
  UIPayHAUI1: makeBiller(admissionFees),
  UIPayHAUI2: makeBiller(universityTuition),
  UIPayNEU: makeBiller(studentTuition, { D_PAYBILL_VIETLOTT: lotteryShop }),
  UIPayPrudential: makeBiller(insurance),
  UIPayVEZ: makeBiller(schoolFees),
  UIPayTuition: makeService(
    providerChooser,
    { openListProviders },
    { D_PAYBILL_APARTMENT: { ...providerChooser, askProviders: askOperators } },
  ),
  UIPayHLAPart: makeBiller(flatsByPeriod),
  UIPayOtherApart: makeBiller(flatsByBill),
  UIPayDaiiChi: makeBiller(contracts),
  UIPaySouthLottery: makeBiller(lotteryCompany),
  Verify: { saveInfo },
};
