import { existsSync } from "node:fs";

const MACHINES = ["x86_64", "aarch64"];

/** Returns the path of the small WebKit browser in Debian's package libwebkit2gtk-4.1-0, or undefined if that isn't installed. */
export const findWebKit = () =>
  MACHINES.map((machine) => `/usr/lib/${machine}-linux-gnu/webkit2gtk-4.1/MiniBrowser`).find((file) => existsSync(file));
