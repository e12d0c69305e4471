import { defineConfig } from "vite";
import { nameOfBuild } from "./tools/build.ts";
import { omitUnusedDatabaseScripts } from "./tools/database.ts";
import { speedUpStart } from "./tools/head.ts";
import { OLDEST } from "./tools/oldest.mjs";
import { phoneDoor } from "./tools/phoneServer.ts";
import { translationTables } from "./tools/tables.ts";
import { sharedViewParts } from "./tools/views.ts";

export default defineConfig({
  base: "./",
  // A missing file is an error and isn't answered with index.html
  appType: "mpa",
  plugins: [translationTables(), sharedViewParts(), speedUpStart(), nameOfBuild(), phoneDoor()],
  worker: { plugins: () => [omitUnusedDatabaseScripts()] },
  server: { open: "/phone/" },
  // Code that loads later has no files to preload. This leaves out Vite's check of how the browser preloads
  define: { __VITE_IS_MODERN__: "false" },
  build: {
    target: [`chrome${OLDEST.webview_android}`, `ios${OLDEST.webview_ios}`],
    assetsInlineLimit: 0,
    modulePreload: false,
    cssCodeSplit: false,
    // Has the browser compile all functions while it fetches them, so that the first tap doesn't wait for that
    rolldownOptions: { output: { postBanner: "//# allFunctionsCalledOnLoad" } },
  },
});
