import { AppDatabase } from "./appDatabase.ts";
import { startEngine } from "./engine.ts";

export let appDatabase: AppDatabase | undefined;

/** Call it once the phone is ready and the splash screen gone: the engine is as large as the rest of the app. */
export function startDatabase(): void {
  if (appDatabase) return;
  try {
    appDatabase = new AppDatabase();
    startEngine();
  } catch (error) {
    console.error("init AppDatabase failed", error);
  }
}
