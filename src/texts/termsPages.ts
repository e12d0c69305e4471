/** The bank's page with the terms of automatic payments and transfers. */
export const AUTO_PAYMENT_TERMS = "https://moravo.example/terms/auto-payment";
