import type { Browser } from "playwright-core";
import type { AppServer } from "./server.ts";
import { SERVICES } from "./services.ts";
import { openSlowPage } from "./slowPage.ts";

/**
 * Opens the app with a customer signed in, and `watched` on its window. The phone has a page of its own, as native has its own
 * process: neither its work nor its memory is measured.
 */
export async function openApp(browser: Browser, { address }: AppServer) {
  const { page: app, session } = await openSlowPage(browser, address);
  const phone = await app.context().newPage();
  await phone.goto(`${address}blank`);
  // This is a text, as a function from here would arrive without its imports
  await phone.evaluate(`import("/tools/bench/phone.ts").then(async ({ startPhone }) => { window.phone = await startPhone(); })`);
  await app.bringToFront();
  await app.goto(`${address}app/index.html`);
  await phone.evaluate("phone.ready()");
  await app.evaluate(
    `import("/tools/bench/page.ts").then(({ watchPage }) => { window.watched = watchPage(${JSON.stringify(Object.values(SERVICES))}); })`,
  );
  const signIn = async () => {
    await phone.evaluate("phone.signIn()");
    // The page gets time to settle, as a customer needs longer to find a service
    await app.waitForTimeout(1000);
  };
  await signIn();

  return {
    app,
    session,
    async signOutAndIn(): Promise<void> {
      await app.evaluate("watched.signOut()");
      await phone.evaluate("phone.agree()");
      // The page removes its screens half a second later
      await app.waitForTimeout(600);
      await signIn();
    },
    makeListsLong: (length: number) => phone.evaluate<void>(`phone.makeListsLong(${length})`),
    async close(): Promise<void> {
      const said = await phone.evaluate<string>("phone.said()");
      if (said) throw new Error(`The page said: ${said}`);
      await app.context().close();
    },
  };
}
