/**
 * Something that lasts until it ends: a session, a page, a visit to a service, a question. Whoever acts later than they asked learns
 * from it whether that is still wanted.
 */
export interface Scope {
  isOver(): boolean;
  end(): void;
}

/** Begins a scope, which is over as soon as any of those around it is. */
export function begin(...around: Scope[]): Scope {
  let hasEnded = false;
  return {
    isOver: () => hasEnded || around.some((outer) => outer.isOver()),
    end() {
      hasEnded = true;
    },
  };
}

let session = begin();

/** Over after the next sign-out: what was asked before it must not act for the next customer. */
export const thisSession = (): Scope => session;

/** To be called by the sign-out alone. */
export function endSession(): void {
  session.end();
  session = begin();
}
