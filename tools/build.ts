import { execFileSync } from "node:child_process";
import type { Plugin } from "vite";

/** Writes into the built page which commit it comes from, so that a fault can be traced to the code. */
export function addCommitToPage(): Plugin {
  return {
    name: "name-of-build",
    apply: "build",
    transformIndexHtml: () => [{ tag: "meta", attrs: { name: "build", content: readCommit() }, injectTo: "head" }],
  };
}

function readCommit(): string {
  try {
    return execFileSync("git", ["describe", "--always", "--dirty"], { stdio: ["ignore", "pipe", "ignore"] })
      .toString()
      .trim();
  } catch {
    return "of no known commit";
  }
}
