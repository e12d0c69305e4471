import { toArrayObject } from "../../core/values.ts";
import type { Attribute, Candidate } from "../functions.ts";

/** The statuses of the attributes that each place shows. */
const SHOWN = {
  list: ["1", "4"],
  searchableList: ["4"],
  candidatePage: ["2", "4", "5"],
};

/** The status of attributes that take the whole width. */
const LONG = "5";

/** Returns the attributes of a candidate that this place shows. */
export const attributesFor = (place: keyof typeof SHOWN, { attributes }: Candidate): Attribute[] =>
  toArrayObject(attributes).filter(
    ({ attributeStatus, attributeValue }) => attributeValue && SHOWN[place].includes(String(attributeStatus)),
  );

export const isFullWidth = ({ attributeStatus }: Attribute): boolean => String(attributeStatus) === LONG;
