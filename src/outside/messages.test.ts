/*
 * Checks that `setLanguage` cuts the prefix from matching keys, clears entries of an earlier fill
 * and skips all other texts.
 */
import { expect, test } from "vitest";
import { i18n } from "../texts/texts.ts";
import { platformMessages, setLanguage } from "./messages.ts";

test("the platform's messages are the texts whose keys begin with wl.", () => {
  platformMessages.old = "text";
  i18n.i18nData = { "wl.noInternet": "Không có mạng", "common.ok": "OK" };
  setLanguage();
  expect([platformMessages.noInternet, platformMessages.old, platformMessages.ok]).toEqual([
    "Không có mạng",
    undefined,
    undefined,
  ]);
});
