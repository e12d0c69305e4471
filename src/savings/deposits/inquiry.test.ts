import { expect, test } from "vitest";
import { type Person, usePhone } from "../../../phone/person.ts";

test("the search finds deposits by period and channel, and a deposit's page opens only with its details", async () => {
  const { phone, bank, tap, see, notSee, closeDialog, back, requestsTo } = await usePhone({ signedIn: true });
  await tap("Sổ của tôi");
  await tap("5 tài khoản tiết kiệm gần nhất");
  await tap("Tất cả tài khoản tiết kiệm");
  await tap("Tất cả các kênh");
  await tap("Quầy");
  await tap("Tra cứu");
  await see("Tại quầy giao dịch 060098761234");
  await notSee("060012345678");
  await tap("060098761234");
  // For a deposit opened at a branch, the bank gives neither the amount at maturity nor the payout of an early withdrawal
  await see("Hình thức mở tài khoản tiết kiệm Tại quầy giao dịch");
  for (const unsaid of ["gốc và lãi tại ngày đáo hạn", "Hình thức đáo hạn", "nếu tất toán trước hạn"]) await notSee(unsaid);
  await back();

  await tap("Quầy");
  await tap("Online");
  await notSee("060098761234");
  await tap("Tất cả tài khoản tiết kiệm");
  await tap("Trong vòng 01 tháng");
  await tap("Tra cứu");
  await see("Online 060012346355");
  await notSee("060012346022");
  // Without details from the bank, the deposit's page doesn't open
  const { ask } = bank;
  bank.ask = async (fn, ...more) => (fn === "savViewSavingDetail" ? { resultCode: "0" } : ask(fn, ...more));
  await tap("060012346355");
  await closeDialog("Kết nối tới dịch vụ gặp sự cố");
  bank.ask = ask;
  await tap("060012346355");
  await see("Kỳ hạn (tuần) 02");
  await see("Ngày tái tục");
  await back();

  await tap("Trong vòng 01 tháng");
  await tap("Trong vòng 01 tuần");
  await tap("Tra cứu");
  await see("Không có tài khoản tiết kiệm nào phù hợp.");
  expect(phone.layers).toHaveLength(0);
  bank.answerNext("failure", "savQueryListAccountTD");
  await tap("Tra cứu");
  await closeDialog("Yêu cầu không thực hiện được");
  await notSee("Không có tài khoản tiết kiệm nào phù hợp.");
  expect(requestsTo("savQueryListAccountTD").at(-1)).toMatchObject({ requestType: "0", resultLimit: "0" });
});

/** Opens the app for a customer with one deposit from each channel, numbered from 701. */
async function withChannels(channels: string[], more: object = {}): Promise<Person> {
  const person = await usePhone({ signedIn: true });
  const coreAccounts = channels.map((channel, i) => ({ accountNo: String(701 + i), channel, tdAmount: "5", ...more }));
  const { ask } = person.bank;
  person.bank.ask = async (fn, ...rest) => {
    if (fn.startsWith("savQuery")) return { resultCode: "0", coreAccounts };
    if (fn !== "savViewSavingDetail") return ask(fn, ...rest);
    const { body } = rest[0] as { body: { coreAccountNo: string } };
    return { resultCode: "0", coreAccount: coreAccounts.find(({ accountNo }) => accountNo === body.coreAccountNo) };
  };
  return person;
}

const SEARCH = "#queryAccountSavingPage_search";
const CHANNELS = ["TELLER", "IB", "MRV_IB", "MRV_PN", "PNONLINE"];
const USUAL = "Pennivo 704 5 705 5 Ngân hàng số 702 5 703 5 Tại quầy giao dịch 701 5";

test.each([
  [["Sổ của tôi", SEARCH], "Online 703 5 704 5 705 5 Tại quầy giao dịch 701 5 702 5"],
  [["Tích lũy"], "Pennivo 703 5 704 5 705 5 Ngân hàng số 702 5 Tại quầy giao dịch 701 5"],
  [["Tất toán"], USUAL],
  [
    ["Tất toán", "Tất toán toàn phần tài khoản tiết kiệm", "Tất toán 1 phần tài khoản tiết kiệm"],
    "704 5 705 5 702 5 703 5 701 5",
  ],
  [["Đổi kỳ nạp"], USUAL],
  [["Lịch sử nạp"], USUAL],
])("each list groups the deposits by its own channels: %s", async (steps, listed) => {
  const { tap, see } = await withChannels(CHANNELS, { savingsCreateType: "LH" });
  for (const step of steps) await tap(step);
  await see(listed);
});

test("a deposit's page says where it was opened, and shows no negative interest as taken back", async () => {
  const { tap, see, notSee, back } = await withChannels(CHANNELS, { savingsInterestType: "MK", totalRegressAmount: "-300" });
  await tap("Sổ của tôi");
  await tap(SEARCH);
  for (const [i, name] of ["Tại quầy giao dịch", "Ngân hàng số", "Moravo", "Moravo", "Pennivo"].entries()) {
    await tap(String(701 + i));
    await see(`Hình thức mở tài khoản tiết kiệm ${name}`);
    await notSee("thoái chi");
    await back();
  }
});
