import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { defineConfig } from "vitest/config";
import { webkit } from "./tools/webkit.ts";
import chromium from "./vitest.config.ts";

/** Tests that type and tap through Vitest's `userEvent`, which works only in Vitest's own browsers. */
const needsVitestsHands = readdirSync("src", { recursive: true, encoding: "utf8" })
  .map((file) => join("src", file))
  .filter((file) => file.endsWith(".test.ts") && readFileSync(file, "utf8").includes("userEvent"));

/** Runs the tests in WebKit, the engine of an iPhone's web view. */
export default defineConfig({
  ...chromium,
  test: {
    ...chromium.test,
    // This WebKit can't store files for the database
    exclude: [...needsVitestsHands, "src/outside/database/**"],
    browser: { ...chromium.test?.browser, enabled: true, provider: webkit(), instances: [{ browser: "webkit" }] },
  },
});
