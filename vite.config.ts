import { defineConfig } from "vite";
import { phoneDoor } from "./tools/phoneServer.ts";
import { oneStyleSheet } from "./tools/styles.ts";
import { translationTables } from "./tools/tables.ts";
import { sharedViewParts } from "./tools/views.ts";

export default defineConfig({
  base: "./",
  // A page that is missing is an error, never the hosting page
  appType: "mpa",
  plugins: [translationTables(), sharedViewParts(), oneStyleSheet(), phoneDoor()],
  server: { open: "/phone/" },
  build: { target: "es2022", assetsInlineLimit: 0, modulePreload: false },
});
