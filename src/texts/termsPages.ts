// The addresses of the bank's terms

export const AUTO_PAYMENT_TERMS = "https://moravo.example/terms/auto-payment";
export const SAVINGS_TERMS = "https://moravo.example/terms/savings";
export const POT_TERMS = "https://moravo.example/terms/accumulating-savings";
