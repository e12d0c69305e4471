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
