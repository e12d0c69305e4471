export interface AdapterNames {
  restAdapter?: string;
  zelvoService?: string;
  transactionService?: string;
  [more: string]: unknown;
}

let names: AdapterNames = { restAdapter: "RestAdapter", zelvoService: "ZelvoService", transactionService: "TransactionService" };

/** Returns the names of the bank's adapters, which take the app's requests. */
export const adapterNames = (): AdapterNames => names;

export function setAdapterNames(newNames: AdapterNames): void {
  names = newNames;
}
