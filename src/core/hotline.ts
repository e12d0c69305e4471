/** The support hotline, as texts and views name it and as it is dialled. */
export const HOTLINE = "1900 555 012";
