// Installs the packages if they are missing or out of date, and the browser that the command names, "chromium" or "webkit"
import { execFileSync, execSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { findWebKit } from "./webkit.mjs";

const installed = "node_modules/.package-lock.json";
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync("package-lock.json").mtimeMs) {
  console.log("Installing packages ...");
  execSync("npm ci", { stdio: "inherit" });
}

const browser = process.argv[2];
if (browser === "chromium") {
  // This module can be imported only when the packages are installed
  const { findChromium } = await import("./chromium.mjs");
  if (!findChromium()) {
    const fetchIt = "npx playwright-core install --no-shell chromium";
    install(`The tests need Chromium. Name yours in CHROMIUM, or fetch one:\n  ${fetchIt}`, "chromium", "fonts-noto-core");
  }
}
if (browser === "webkit" && !(findWebKit() && existsSync("/usr/bin/Xvfb"))) {
  const packages = ["libwebkit2gtk-4.1-0", "xvfb", "--no-install-recommends"];
  const fetchIt = `sudo apt-get install -y ${packages.join(" ")}`;
  install(`The iPhone's tests need WebKit as Debian and Ubuntu have it. There this installs it:\n  ${fetchIt}`, ...packages);
}

/** Installs Debian packages if root runs this script and apt-get is there. Otherwise prints `advice` and exits. */
function install(advice, ...packages) {
  if (!existsSync("/usr/bin/apt-get") || process.getuid?.() !== 0) {
    console.error(advice);
    process.exit(1);
  }
  console.log(`Installing ${packages[0]} ...`);
  execFileSync("apt-get", ["update", "-qq"], { stdio: "inherit" });
  execFileSync("apt-get", ["install", "-y", "-qq", ...packages], { stdio: "inherit" });
}
