import { execFileSync } from "node:child_process";
import type { Plugin } from "vite";

/**
 * Writes the build's commit into its page, so that a fault can be traced to the code. The same commit builds the same files
 * again, also with source maps.
 */
export function nameOfBuild(): Plugin {
  return {
    name: "name-of-build",
    apply: "build",
    transformIndexHtml: () => [{ tag: "meta", attrs: { name: "build", content: currentCommit() }, injectTo: "head" }],
  };
}

function currentCommit(): string {
  try {
    return execFileSync("git", ["describe", "--always", "--dirty"], { stdio: ["ignore", "pipe", "ignore"] })
      .toString()
      .trim();
  } catch {
    return "of no known commit";
  }
}
