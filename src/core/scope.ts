// Which scope to use for code that must not act too late:
//   navigationScope   ends when the customer goes anywhere else or gives up waiting   screen/place/navigation
//   pageScope         ends when another page opens, or this one takes no more orders  screen/place/currentPage
//   shownPageScope    ends when another page has appeared                             screen/place/currentPage
//   sessionScope      ends at sign-out                                                core/scope
//   customerScope     ends when a different customer signs in                         session/user

/** How long something is wanted, such as a session, a page or a visit. Code that runs late asks `isOver()` first. */
export interface Scope {
  isOver(): boolean;
  end(): void;
  /** Runs `f` once when the scope ends, or at once if it has ended. Returns a function that cancels this. */
  whenOver(f: () => void): () => void;
}

/** Starts a scope. It ends when `end()` is called or one of the `outer` scopes ends. Code that runs late has to ask `isOver()` itself. */
export function beginScope(...outer: Scope[]): Scope {
  const callbacks = new Set<() => void>();
  let stopWatching: (() => void)[] = [];
  let hasEnded = false;
  const scope: Scope = {
    isOver: () => hasEnded,
    end() {
      if (hasEnded) return;
      hasEnded = true;
      for (const stop of stopWatching) stop();
      for (const f of callbacks) f();
    },
    whenOver(f) {
      if (hasEnded) f();
      else callbacks.add(f);
      return () => void callbacks.delete(f);
    },
  };
  stopWatching = outer.map((other) => other.whenOver(scope.end));
  return scope;
}

let session = beginScope();

/** Returns the scope that ends at the next sign-out. Code that runs after it must not act for the next customer. */
export const sessionScope = (): Scope => session;

/** Ends `sessionScope()`, so that late answers are ignored, and starts the next one. Only the sign-out calls this. */
export function endSessionScope(): void {
  const left = session;
  session = beginScope();
  left.end();
}
