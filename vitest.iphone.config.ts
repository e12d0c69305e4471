import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { defineConfig } from "vitest/config";
import { webkit } from "./tools/webkit.ts";
import chromium from "./vitest.config.ts";

/** The tests that use Vitest's `userEvent`. It works only in the browsers that Vitest itself controls. */
const testsWithUserEvent = readdirSync("src", { recursive: true, encoding: "utf8" })
  .map((file) => join("src", file))
  .filter((file) => file.endsWith(".test.ts") && readFileSync(file, "utf8").includes("userEvent"));

/** Runs the tests in WebKit, the engine of an iPhone's web view. */
export default defineConfig({
  ...chromium,
  test: {
    ...chromium.test,
    // The database needs to store files, which this WebKit can't
    exclude: [...testsWithUserEvent, "src/outside/database/**"],
    browser: { ...chromium.test?.browser, enabled: true, provider: webkit(), instances: [{ browser: "webkit" }] },
  },
});
