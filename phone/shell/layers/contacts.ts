import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { asText, type ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";
import { openList } from "./lists.ts";

/** A contact as native's picker returns it. `pnName` is the name on the contact's wallet, if they have one. */
export interface Contact {
  phone: string;
  localName: string;
  fullName: string;
  pnName?: string;
  regDate?: string;
  state?: number;
}

export const CONTACTS: Contact[] = [
  {
    phone: "0987654321",
    localName: "Bảo (bóng đá)",
    fullName: "Trần Quốc Bảo",
    pnName: "TRAN QUOC BAO",
    regDate: "04/03/2022",
    state: 1,
  },
  {
    phone: "0905111222",
    localName: "Chị Lan",
    fullName: "Phạm Ngọc Lan",
    pnName: "PHAM NGOC LAN",
    regDate: "18/09/2023",
    state: 1,
  },
  { phone: "0936777888", localName: "Cô Hạnh chủ nhà", fullName: "Đỗ Thị Hạnh" },
  // Phones store numbers as they were typed
  { phone: "+84 968 123 123", localName: "Dũng sửa xe", fullName: "Lê Tiến Dũng" },
  {
    phone: "0912345678",
    localName: "Minh Anh",
    fullName: "Nguyễn Thị Minh Anh",
    pnName: "NGUYEN THI MINH ANH",
    regDate: "11/01/2021",
    state: 1,
  },
  { phone: "0977010203", localName: "Mẹ", fullName: "Hoàng Thị Thu", pnName: "HOANG THI THU", regDate: "30/06/2024", state: 1 },
  { phone: "0388456456", localName: "Tuấn & Vy <3", fullName: "Võ Anh Tuấn" },
];

/** Makes native's action that opens the phone's contacts, to choose one or several. */
export const makeContactActions = (phone: Phone) =>
  ({
    AppPlugin: {
      pickContact: ([{ multiple, isPNContact, maxSelection, listPhone }]) => {
        const people = isPNContact ? CONTACTS.filter((contact) => contact.pnName) : CONTACTS;
        if (!multiple) return pickContact(phone, people);
        return pickContacts(phone, people, maxSelection || people.length, Array.isArray(listPhone) ? listPhone.map(asText) : []);
      },
    },
  }) satisfies ShellPart;

async function pickContact(phone: Phone, people: Contact[]): Promise<Contact | undefined> {
  const options = {
    title: getTitle(phone),
    search: phone.say("Tìm tên hoặc số", "Name or number"),
    empty: phone.say("Không tìm thấy", "Nobody found"),
  };
  const rows = people.map((contact) => ({ title: contact.localName, desc: contact.phone, contact }));
  return (await openList(phone, rows, options))?.contact;
}

function pickContacts(phone: Phone, people: Contact[], maxCount: number, chosen: string[]): Promise<Contact[] | undefined> {
  return openLayer<Contact[]>(phone, { kind: "screen", name: getTitle(phone) }, (close) => {
    const boxes = people.map((contact) => el("input", { type: "checkbox", checked: chosen.includes(contact.phone) }));
    const picked = () => people.filter((_, i) => boxes[i]?.checked);
    const done = el("button", { class: "main", onclick: () => close(picked()) });
    const count = () => {
      const number = picked().length;
      done.textContent = `${phone.say("Xong", "Done")} (${number})`;
      for (const box of boxes) box.disabled = !box.checked && number >= maxCount;
    };
    count();
    const rows = people.map((contact, i) =>
      el("li", {}, el("label", {}, boxes[i], el("span", {}, contact.localName, el("small", {}, contact.phone)))),
    );
    return [
      makeTitleBar(phone, getTitle(phone), close),
      el("ul", { class: "rows", onchange: count }, ...rows),
      el("footer", {}, done),
    ];
  }).closed;
}

const getTitle = (phone: Phone) => phone.say("Danh bạ điện thoại", "Phone contacts");
