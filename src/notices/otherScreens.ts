import { callNamed } from "../core/names.ts";
import { callScreenNative } from "../native/screens.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { say } from "../texts/texts.ts";

/** Opens a screen of another feature by its published name. If that fails, the customer reads that it isn't available yet. */
export function openScreen(name: string, args: unknown[]): void {
  try {
    callNamed(name, args);
  } catch (fault) {
    console.error(fault);
    showNotAvailable();
  }
}

/** Tells the customer that what they want to open isn't available yet. */
export const showNotAvailable = (): void => popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));

/** Opens native's screen for topping up the wallet. */
export const openWalletDeposit = (): void =>
  callScreenNative({ categoryCode: "D_DEPOSIT_EWALLET", systemCode: "EWALLET_SYSTEM" });
