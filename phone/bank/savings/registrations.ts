import { checkFields, parseDay } from "../checks.ts";
import { type Handlers, Refusal } from "../context.ts";
import { BRANCH, customerFiles } from "../customerFiles.ts";

/** The bank's function that gives a customer a customer file and a bank account. */
export const registrations: Handlers<"createCIFBank"> = {
  createCIFBank(request, context) {
    const { customer } = context.store;
    const photos = [
      request.encodedUniqueImageFront || request.uniqueImageFront,
      request.encodedUniqueImageBack || request.uniqueImageBack,
      request.encodedSign1 || request.sign1,
    ];
    checkFields(context, {
      dob: parseDay(request.dob) < new Date(),
      termConditionCreateCif: request.termConditionCreateCif,
      mobilePhone: request.mobilePhone === customer.userName,
    });
    if (!photos.every(Boolean)) throw new Refusal("SAV-0071", context.say("Hồ sơ thiếu ảnh.", "A photo is missing."));
    customer.name = request.customerName;
    customer.bankAccount = `1002003${customer.userName.slice(-5)}`;
    const { cifNo, coreCustomer } = customerFiles.savCheckCIFExistence({ categoryCode: "D_SAVINGS_REGULAR" }, context);
    return { cifNo, branchCode: BRANCH, coreCustomer };
  },
};
