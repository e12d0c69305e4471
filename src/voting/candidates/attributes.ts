import { toArrayObject } from "../../core/values.ts";
import type { Attribute, Candidate } from "../functions.ts";

/** By its status an attribute of a candidate shows in some places and not in others. */
const SHOWN = {
  list: ["1", "4"],
  searchableList: ["4"],
  candidatePage: ["2", "4", "5"],
};

/** The status of those that take the whole width. */
const LONG = "5";

export const attributesIn = (place: keyof typeof SHOWN, { attributes }: Candidate): Attribute[] =>
  toArrayObject(attributes).filter(
    ({ attributeStatus, attributeValue }) => attributeValue && SHOWN[place].includes(String(attributeStatus)),
  );

export const isLong = ({ attributeStatus }: Attribute): boolean => String(attributeStatus) === LONG;
