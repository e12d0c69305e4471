import { makeBiller } from "./biller.ts";
import { electric } from "./billers/electric.ts";
import { electricTuition } from "./billers/electricTuition.ts";
import { postpaid } from "./billers/postpaid.ts";
import { transport } from "./billers/transport.ts";
import { vietCapital } from "./billers/vietCapital.ts";
import { saveInfo } from "./confirm/saveOptions.ts";

/** What native and markup call here. A biller's name is also its tag. */
export const names = {
  UIPayElectric: makeBiller(electric),
  UIPayElectricTuition: makeBiller(electricTuition),
  UIPayPostpaid: makeBiller(postpaid),
  UIPayTransport: makeBiller(transport),
  UIPayVietCapital: makeBiller(vietCapital),
  Verify: { saveInfo },
};
