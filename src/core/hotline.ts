/** The phone number of the customer service, as texts and views show it and as it is dialled. */
export const HOTLINE = "1900 555 012";
