/** Names under which native reaches the back end's services. */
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

export const adapterNames = (): AdapterNames => names;

/** Native has given its own at the start: they replace all of these. */
export function takeAdapterNames(given: AdapterNames): void {
  names = given;
}
