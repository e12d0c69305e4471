import { execFileSync } from "node:child_process";
import type { Plugin } from "vite";

/**
 * Names the build in its page, so that a report of a fault can say from which code it came: the same commit builds the same
 * files again, with source maps when asked for them.
 */
export function nameOfBuild(): Plugin {
  return {
    name: "name-of-build",
    apply: "build",
    transformIndexHtml: () => [{ tag: "meta", attrs: { name: "build", content: commit() }, injectTo: "head" }],
  };
}

function commit(): string {
  try {
    return execFileSync("git", ["describe", "--always", "--dirty"], { stdio: ["ignore", "pipe", "ignore"] })
      .toString()
      .trim();
  } catch {
    return "of no known commit";
  }
}
