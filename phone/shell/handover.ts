import type { Phone } from "../phone.ts";
import type { ShellPart } from "./plugin.ts";

/** Native's actions that put its own screens or the web view in front, and those for the counts of unread notices. */
export const handover = (phone: Phone) => {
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
      // The page reports when it begins and ends loading a view. This shell sets no limit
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
