import { toArray } from "../../core/values.ts";
import type { Attribute, Candidate } from "../functions.ts";

/** The statuses of the attributes that each kind of page shows. */
const SHOWN = { list: ["1", "4"], searchableList: ["4"], candidatePage: ["2", "4", "5"] };

const FULL_WIDTH = "5";

/** Returns a candidate's attributes for this kind of page: a list, a searchable list or the candidate's own page. */
export const attributesFor = (page: keyof typeof SHOWN, { attributes }: Candidate): Attribute[] =>
  toArray(attributes).filter(
    ({ attributeStatus, attributeValue }) => attributeValue && SHOWN[page].includes(String(attributeStatus)),
  );

export const isFullWidth = ({ attributeStatus }: Attribute): boolean => String(attributeStatus) === FULL_WIDTH;
