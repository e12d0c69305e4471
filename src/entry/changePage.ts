import { bringForward, changePageMobile } from "../screen/pages/changePage.ts";
import { whileHere } from "../screen/place/place.ts";
import { isWaiting, wait } from "../screen/place/waiting.ts";

type Done = () => void;
interface Options {
  /** False leaves the loading indicator on until native has brought the web view to the front. */
  hideLoading?: boolean;
}

/** Shows a page for whoever calls by name. Modules beside this app may give callback and options, in either order. */
export function changePage(id?: string | number | null, ...more: (Done | Options | undefined)[]): void {
  const done = more.find((given) => typeof given === "function");
  const options = more.find((given) => typeof given === "object");
  const waitsLonger = options?.hideLoading === false && isWaiting();
  const isHere = whileHere();
  changePageMobile(id, () => {
    // Whoever is still here has native's sign-in before them, which must stay in front
    if (waitsLonger && !isHere()) bringForward(false, wait());
    done?.();
  });
}
