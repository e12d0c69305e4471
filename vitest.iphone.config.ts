import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { defineConfig } from "vitest/config";
import { webkit } from "./tools/webkit.ts";
import chromium from "./vitest.config.ts";

/** Single parts are tried with the keys and fingers that vitest lends its own browsers. */
const needsVitestsHands = readdirSync("src", { recursive: true, encoding: "utf8" })
  .map((file) => join("src", file))
  .filter((file) => file.endsWith(".test.ts") && readFileSync(file, "utf8").includes("userEvent"));

/** What customers do, in an iPhone's engine. */
export default defineConfig({
  ...chromium,
  test: {
    ...chromium.test,
    // This WebKit also lends the database no files
    exclude: [...needsVitestsHands, "src/outside/database/**"],
    browser: { ...chromium.test?.browser, enabled: true, provider: webkit(), instances: [{ browser: "webkit" }] },
  },
});
