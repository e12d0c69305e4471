import { callByName } from "../core/names.ts";
import { openNativeScreen } from "../native/screens.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { say } from "../texts/texts.ts";

/**
 * Opens another feature's screen by its published name, such as "SavingsOBJ.startPage". If nothing is published as "SavingsOBJ", tells the
 * customer. If only "startPage" is missing, just logs it.
 */
export function openPublishedScreen(name: string, args: unknown[]): void {
  try {
    callByName(name, args);
  } catch (error) {
    console.error(error);
    showNotAvailable();
  }
}

/** Tells the customer that a screen isn't available yet. */
export const showNotAvailable = (): void => popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));

/** Opens native's screen for topping up the wallet. */
export const openWalletTopUp = (): void => openNativeScreen({ categoryCode: "D_DEPOSIT_EWALLET", systemCode: "EWALLET_SYSTEM" });
