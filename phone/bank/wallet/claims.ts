import { type Handlers, Refusal } from "../desk.ts";
import { part } from "../store.ts";

/** The contracts that have been claimed under. */
const claimed = part(() => new Set<string>());

/** Contracts begin with "PTI". Of those that end in an odd figure somebody else is the buyer. */
export const claims: Handlers<"checkPTIFlightClaim" | "updatePTIFlightClaim"> = {
  checkPTIFlightClaim({ contractCode }, { say, store }) {
    if (!/^PTI\d+$/.test(contractCode))
      throw new Refusal("PTI-404", say("Hợp đồng không tồn tại.", "There is no such contract."));
    if (claimed(store).has(contractCode)) {
      throw new Refusal(
        "PTI-409",
        say("Hợp đồng này đã được yêu cầu bồi thường.", "There is a claim under this contract already."),
      );
    }
    const isForAnother = Number(contractCode.at(-1)) % 2 === 1;
    return {
      claimId: `CLAIM-${contractCode}`,
      requirement: [
        { desc: say("Thẻ lên máy bay", "Boarding pass"), formCode: "BOARDING", required: true },
        { desc: say("Giấy xác nhận trễ chuyến", "Confirmation of the delay"), formCode: "DELAY", required: true },
        { desc: say("Hóa đơn ăn ở", "Bills for food and hotel"), formCode: "BILL", required: false },
      ],
      beneficiaryInfo: { fullname: store.customer.name, relationship: isForAnother ? say("Vợ/chồng", "Spouse") : "" },
      buyerInfo: isForAnother ? { fullname: "Lê Hoàng Nam", mobile: "0903222111", email: "nam@moravo.example" } : undefined,
    };
  },

  updatePTIFlightClaim({ claimId, requirement }, { say, store }) {
    if (requirement.some(({ required, value }) => required && !value)) {
      throw new Refusal("PTI-400", say("Hồ sơ chưa đủ giấy tờ.", "Documents are missing."));
    }
    claimed(store).add(claimId.replace("CLAIM-", ""));
    return {};
  },
};
