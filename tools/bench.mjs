// Measures how quick the app is on a slow phone.
import { runnerImport } from "vite";
import { findChromium } from "./chromium.mjs";

const { module } = await runnerImport("./tools/bench/bench.ts", { configFile: false });
await module.bench(findChromium());
process.exit();
