// Makes a fresh machine ready: installs the packages when they are missing or out of date and,
// asked for "chromium", the browser that the tests run in.
import { execFileSync, execSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { findChromium } from "./chromium.mjs";

const installed = "node_modules/.package-lock.json";
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync("package-lock.json").mtimeMs) {
  console.log("Installing packages ...");
  execSync("npm ci", { stdio: "inherit" });
}

if (process.argv.includes("chromium") && !findChromium()) {
  console.log("Installing Chromium ...");
  if (!existsSync("/usr/bin/apt-get") || process.getuid?.() !== 0) {
    console.error("The tests need Chromium: install it, or name the program in CHROMIUM.");
    process.exit(1);
  }
  execFileSync("apt-get", ["update", "-qq"], { stdio: "inherit" });
  execFileSync("apt-get", ["install", "-y", "-qq", "chromium", "fonts-noto-core"], { stdio: "inherit" });
}
