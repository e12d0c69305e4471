/** The names under which native reaches the bank's services. */
export interface AdapterNames {
  restAdapter?: string;
  zelvoService?: string;
  transactionService?: string;
  [more: string]: unknown;
}

let names: AdapterNames = {
  restAdapter: "RestAdapter",
  zelvoService: "ZelvoService",
  transactionService: "TransactionService",
};

/** Returns the names under which native reaches the bank's services. */
export const adapterNames = (): AdapterNames => names;

/** Replaces all names with those that native has given at the start. */
export function takeAdapterNames(given: AdapterNames): void {
  names = given;
}
