import type { CustomerFile } from "../../src/customer/customerFile.ts";
import type { Identity } from "../../src/session/user.ts";
import { checkFields } from "./checks.ts";
import { type Handlers, Refusal } from "./context.ts";
import type { Customer } from "./customers.ts";

/** Makes the record of a customer's identity, with the data of their identity document. */
export function makeIdentity({ userName, name, email, barred }: Customer): Identity {
  const id = userName.slice(-6);
  return {
    status: barred === "closed" ? "C" : "A",
    identifyId: barred === "unidentified" ? "" : "5",
    customerName: name,
    customerNo: `CN${id}`,
    customerId: `8${id}`,
    custTypeId: "1",
    uniqueId: "1",
    uniqueIdName: "Căn cước công dân",
    uniqueValue: `001192${id}`,
    dateOfIssue: "14/03/2021",
    placeOfIssue: "Cục Cảnh sát QLHC về TTXH",
    dateOfBirth: "5/9/1992",
    sex: "0",
    email,
    mobilePhone: userName,
    fullAddress: "12 phố Sao Mai, Hà Nội",
    province: "01",
    placeId: "1",
  };
}

/** Returns the number of the customer file that the bank has for a customer. */
export const fileNumberOf = ({ userName }: Customer): string => `CIF${userName.slice(-6)}`;

/** The branch of all the stand-in bank's customers. */
export const BRANCH = "010";

/** Screen fields that the app must send when the customer opens a deposit. */
const OPENING_FIELDS = [
  ...[
    "checkDoubleClick",
    "typeSavings",
    "accountType",
    "savingsCreateType",
    "productCode",
    "title1",
    "title2",
    "title3",
    "title4",
  ],
  ...["termCondition", "listImageObject", "listImageObjectSign", "hinhThucDaoHan"],
  ...["savingObj", "savingObjDK", "savingObjMK", "savingObjQK"],
];

/** The bank's function that says whether the customer has a customer file, and what is in it. */
export const customerFiles: Handlers<"savCheckCIFExistence"> = {
  savCheckCIFExistence(request, context): CustomerFile {
    const { categoryCode, header } = request;
    const { say, store } = context;
    const { customer } = store;
    // Some services have it in the header, others in the request
    checkFields(context, { categoryCode: categoryCode || header?.categoryCode });
    if (header?.categoryCode === "D_SAVINGS_REGULAR")
      checkFields(context, Object.fromEntries(OPENING_FIELDS.map((name) => [name, name in request])));
    if (customer.barred === "noAccount")
      throw new Refusal("SAV-0102", say("Quý khách chưa có tài khoản Ngân hàng.", "You have no bank account."));
    if (customer.barred === "mustPayIn")
      throw new Refusal(
        "SAV-0172",
        say("Quý khách cần nộp tiền vào tài khoản Ngân hàng trước.", "Please pay money into your bank account first."),
      );
    const identity = { ...makeIdentity(customer), uniqueIdName: say("Căn cước công dân", "ID card") };
    // Customers without a bank account have no customer file
    if (!customer.bankAccount) return { cifExist: false, branchCode: BRANCH, customer: identity };
    return {
      cifExist: true,
      cifNo: fileNumberOf(customer),
      branchCode: BRANCH,
      coreAccountNo: customer.bankAccount,
      mediateAccountNo: customer.bankAccount,
      customer: identity,
      coreCustomer: {
        cifType: "I",
        cifFullName: customer.name,
        uniqueValue: identity.uniqueValue,
        issueDate: identity.dateOfIssue,
        issuePlace: identity.placeOfIssue,
      },
    };
  },
};
