import type { Phone } from "../phone.ts";
import type { ShellPart } from "./plugin.ts";

/** Makes native's actions that show native's home screen or the web view, and those for the number of unread notices. */
export const makeHandoverActions = (phone: Phone) => {
  const bringForward = (front: "native" | "web") => () => {
    phone.bringForward(front);
    return "OK";
  };
  const openTab = (tab: number) => {
    phone.tab = tab;
    phone.bringForward("native");
  };
  return {
    AppPlugin: {
      isNativeShow: () => phone.front === "native",
      switchToHybrid: bringForward("web"),
      switchToNative: bringForward("native"),
      switchBackToNative: bringForward("native"),
      showPlace: () => openTab(1),
      loadFavourite: () => phone.refresh(),
      // The page calls this when it begins and when it ends loading a view. The stand-in phone sets no time limit
      countTimeout: () => undefined,
    },
    MainHomePlugin: {
      open: ([tab]) => {
        openTab(tab);
        return undefined;
      },
      settingPage: () => openTab(4),
      gotoMap: () => openTab(1),
      getRingNumber: () => phone.unread,
      setRingNumber: ([count]) => {
        phone.unread = count;
        phone.refresh();
      },
    },
    BadgePlugin: {
      setBadge: ([count]) => {
        phone.badge = count;
      },
      clearBadge: () => {
        phone.badge = 0;
      },
    },
  } satisfies ShellPart;
};
