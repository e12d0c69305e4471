/*
 * Runs the TypeScript benchmark through Vite, with the measurements named as arguments.
 */
import { runnerImport } from "vite";
import { findChromium } from "./chromium.mjs";

const { module } = await runnerImport("./tools/bench/bench.ts");
await module.bench(findChromium(), process.argv.slice(2));
