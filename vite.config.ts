import { defineConfig } from "vite";
import { nameOfBuild } from "./tools/build.ts";
import { databaseAlone } from "./tools/database.ts";
import { quickHead } from "./tools/head.ts";
import { OLDEST } from "./tools/oldest.mjs";
import { phoneDoor } from "./tools/phoneServer.ts";
import { translationTables } from "./tools/tables.ts";
import { sharedViewParts } from "./tools/views.ts";

export default defineConfig({
  base: "./",
  // A page that is missing is an error, never the hosting page
  appType: "mpa",
  plugins: [translationTables(), sharedViewParts(), quickHead(), nameOfBuild(), phoneDoor()],
  worker: { plugins: () => [databaseAlone()] },
  server: { open: "/phone/" },
  // What is brought later has no files to preload: the start needn't find out how the browser would do that
  define: { __VITE_IS_MODERN__: "false" },
  build: {
    target: [`chrome${OLDEST.webview_android}`, `ios${OLDEST.webview_ios}`],
    assetsInlineLimit: 0,
    modulePreload: false,
    cssCodeSplit: false,
    // The browser then compiles them while it fetches them, and nobody waits for that at the first tap
    rolldownOptions: { output: { postBanner: "//# allFunctionsCalledOnLoad" } },
  },
});
