/**
 * Something that lasts until it ends: a session, a page, a visit to a service, a question. Whoever acts later than they asked learns
 * from it whether that is still wanted, and whatever belongs to it goes with it.
 */
export interface Scope {
  isOver(): boolean;
  end(): void;
  /** Runs once, as soon as it is over. Gives the function that calls that off. */
  whenOver(f: () => void): () => void;
}

/** Begins a scope, which is over as soon as any of those around it is. */
export function beginScope(...around: Scope[]): Scope {
  const last = new Set<() => void>();
  let leave: (() => void)[] = [];
  let hasEnded = false;
  const scope: Scope = {
    isOver: () => hasEnded,
    end() {
      if (hasEnded) return;
      hasEnded = true;
      for (const callOff of leave) callOff();
      for (const f of last) f();
    },
    whenOver(f) {
      if (hasEnded) f();
      else last.add(f);
      return () => void last.delete(f);
    },
  };
  leave = around.map((outer) => outer.whenOver(scope.end));
  return scope;
}

let session = beginScope();

/** Over after the next sign-out: what was asked before it must not act for the next customer. */
export const sessionScope = (): Scope => session;

/** To be called by the sign-out alone. */
export function endSession(): void {
  const left = session;
  session = beginScope();
  left.end();
}
