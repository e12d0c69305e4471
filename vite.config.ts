import { defineConfig } from "vite";
import { addCommitToPage } from "./tools/build.ts";
import { omitUnusedDatabaseScripts } from "./tools/database.ts";
import { speedUpStart } from "./tools/head.ts";
import { OLDEST_WEB_VIEWS } from "./tools/oldest.mjs";
import { connectPhone } from "./tools/phoneServer.ts";
import { makeTranslationTables } from "./tools/tables.ts";
import { fillSharedViewParts } from "./tools/views.ts";

export default defineConfig({
  base: "./",
  // The server answers a request for a missing file with an error, not with index.html
  appType: "mpa",
  plugins: [makeTranslationTables(), fillSharedViewParts(), speedUpStart(), addCommitToPage(), connectPhone()],
  worker: { plugins: () => [omitUnusedDatabaseScripts()] },
  server: { open: "/phone/" },
  // Leaves out Vite's check of how the browser preloads, as the app preloads nothing
  define: { __VITE_IS_MODERN__: "false" },
  build: {
    target: [`chrome${OLDEST_WEB_VIEWS.webview_android}`, `ios${OLDEST_WEB_VIEWS.webview_ios}`],
    assetsInlineLimit: 0,
    modulePreload: false,
    cssCodeSplit: false,
    // Makes the browser compile all functions when it loads them, so that the first tap needn't wait for it
    rolldownOptions: { output: { postBanner: "//# allFunctionsCalledOnLoad" } },
  },
});
