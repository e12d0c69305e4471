import type { CustomerFile, Identity } from "../../src/customer/file.ts";
import { checkAgreed } from "./agreed.ts";
import type { Customer } from "./customers.ts";
import { type Handlers, Refusal } from "./desk.ts";

/** The customer as their identity document has them. */
export function identityOf({ userName, name, email, barred }: Customer): Identity {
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

/** The number of a customer's file. */
export const fileOf = ({ userName }: Customer): string => `CIF${userName.slice(-6)}`;

/** The branch that keeps the files of all customers here. */
export const BRANCH = "010";

/** All that the opening of a deposit sends along. */
const OPENING = [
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

export const customerFiles: Handlers<"savCheckCIFExistence"> = {
  savCheckCIFExistence(ask, desk): CustomerFile {
    const { categoryCode, header } = ask;
    const { say, store } = desk;
    const { customer } = store;
    // Some services say it in the header, others in the request
    checkAgreed(desk, { categoryCode: categoryCode || header?.categoryCode });
    if (header?.categoryCode === "D_SAVINGS_REGULAR")
      checkAgreed(desk, Object.fromEntries(OPENING.map((name) => [name, name in ask])));
    if (customer.barred === "noAccount")
      throw new Refusal("SAV-0102", say("Quý khách chưa có tài khoản Ngân hàng.", "You have no bank account."));
    if (customer.barred === "mustPayIn")
      throw new Refusal(
        "SAV-0172",
        say("Quý khách cần nộp tiền vào tài khoản Ngân hàng trước.", "Please pay money into your bank account first."),
      );
    const identity = { ...identityOf(customer), uniqueIdName: say("Căn cước công dân", "ID card") };
    // Whoever has the wallet alone has no file
    if (!customer.bankAccount) return { cifExist: false, branchCode: BRANCH, customer: identity };
    return {
      cifExist: true,
      cifNo: fileOf(customer),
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
