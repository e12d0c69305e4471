import { existsSync } from "node:fs";

const MACHINES = ["x86_64", "aarch64"];

/** The engine of an iPhone's web view, in the small browser that Debian's package libwebkit2gtk-4.1-0 brings. */
export const findWebKit = () =>
  MACHINES.map((machine) => `/usr/lib/${machine}-linux-gnu/webkit2gtk-4.1/MiniBrowser`).find((file) => existsSync(file));
