// Which scope to take for what must not act too late:
//   navigationScope   ends when the customer goes anywhere else or gives up waiting   screen/place/navigation
//   pageScope         ends when another page opens, or this one takes no more orders  screen/place/currentPage
//   shownPageScope    ends when another page has appeared                             screen/place/currentPage
//   sessionScope      ends at sign-out                                                here
//   customerScope     ends when a different customer signs in                         session/user

/** How long something is wanted: a session, a page, a visit to a service, a question. What acts late asks `isOver()` first. */
export interface Scope {
  isOver(): boolean;
  end(): void;
  /** Runs `f` once when the scope ends, or at once if it has ended. Returns a function that cancels this. */
  whenOver(f: () => void): () => void;
}

/** Starts a scope, which ends by `end()` or with any of the scopes `around` it. */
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

/** Returns the scope that ends at the next sign-out. What was asked in it must not act for the next customer. */
export const sessionScope = (): Scope => session;

/** Ends the session's scope and starts the next one. Only the sign-out calls it. */
export function endSession(): void {
  const left = session;
  session = beginScope();
  left.end();
}
