import { AppDatabase } from "./appDatabase.ts";
import { startEngine } from "./engine.ts";

export let appDatabase: AppDatabase | undefined;

/** Call it once the phone is ready and the splash screen gone: from then on a first use may load the engine. */
export function startDatabase(): void {
  appDatabase ??= new AppDatabase();
  startEngine();
}
