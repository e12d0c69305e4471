import type { Browser } from "playwright-core";
import type { AppServer } from "./server.ts";
import { MEASURED_SERVICES } from "./services.ts";
import { openSlowPage } from "./slowPage.ts";

/**
 * Opens the app with a customer signed in. `window.watched` there has the measurements of `watchPage`. The stand-in phone runs in another
 * page, so that its work and its memory aren't measured.
 */
export async function openApp(browser: Browser, { address }: AppServer) {
  const { page: app, session } = await openSlowPage(browser, address);
  const phone = await app.context().newPage();
  await phone.goto(`${address}blank`);
  // This is a text, as a function would lose its imports on the way to the page
  await phone.evaluate(`import("/tools/bench/phone.ts").then(async ({ startPhone }) => { window.phone = await startPhone(); })`);
  await app.bringToFront();
  await app.goto(`${address}app/index.html`);
  await phone.evaluate("phone.ready()");
  await app.evaluate(
    `import("/tools/bench/page.ts").then(({ watchPage }) => { window.watched = watchPage(${JSON.stringify(Object.values(MEASURED_SERVICES))}); })`,
  );
  const signIn = async () => {
    await phone.evaluate("phone.signIn()");
    // The page may finish its work, as a customer needs longer to find a service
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
      const texts = await phone.evaluate<string>("phone.dialogTexts()");
      if (texts) throw new Error(`During the measurement the app has opened a dialog: ${texts}`);
      await app.context().close();
    },
  };
}
