import { checkFields, parseDay } from "../checks.ts";
import { BRANCH, customerFiles } from "../customerFiles.ts";
import { type Handlers, Refusal } from "../desk.ts";

/** The bank's function that opens a customer's file, and with it a bank account. */
export const registrations: Handlers<"createCIFBank"> = {
  createCIFBank(ask, desk) {
    const { customer } = desk.store;
    const photos = [
      ask.encodedUniqueImageFront || ask.uniqueImageFront,
      ask.encodedUniqueImageBack || ask.uniqueImageBack,
      ask.encodedSign1 || ask.sign1,
    ];
    checkFields(desk, {
      dob: parseDay(ask.dob) < new Date(),
      termConditionCreateCif: ask.termConditionCreateCif,
      mobilePhone: ask.mobilePhone === customer.userName,
    });
    if (!photos.every(Boolean)) throw new Refusal("SAV-0071", desk.say("Hồ sơ thiếu ảnh.", "A photo is missing."));
    customer.name = ask.customerName;
    customer.bankAccount = `1002003${customer.userName.slice(-5)}`;
    const { cifNo, coreCustomer } = customerFiles.savCheckCIFExistence({ categoryCode: "D_SAVINGS_REGULAR" }, desk);
    return { cifNo, branchCode: BRANCH, coreCustomer };
  },
};
