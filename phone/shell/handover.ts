import type { Phone } from "../phone.ts";
import type { Part } from "./plugin.ts";

/** Who is in front: native's own screens or the web view. Native keeps the count of its bell, too. */
export const handover = (phone: Phone) => {
  const bring = (front: "native" | "web") => () => {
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
      switchToHybrid: bring("web"),
      switchToNative: bring("native"),
      switchBackToNative: bring("native"),
      showPlace: () => openTab(1),
      loadFavourite: () => phone.refresh(),
      // The page says when it begins and ends fetching a view; this shell doesn't mind how long it takes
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
  } satisfies Part;
};
