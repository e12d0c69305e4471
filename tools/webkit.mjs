import { existsSync } from "node:fs";

const MACHINES = ["x86_64", "aarch64"];

/**
 * Returns the path of the small browser with an iPhone's engine, which Debian's package libwebkit2gtk-4.1-0 brings, if it is
 * installed.
 */
export const findWebKit = () =>
  MACHINES.map((machine) => `/usr/lib/${machine}-linux-gnu/webkit2gtk-4.1/MiniBrowser`).find((file) => existsSync(file));
