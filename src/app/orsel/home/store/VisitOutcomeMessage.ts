declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onRemoteUnlockOtherOpt: VisitorNews;
  }
}

/** How a visitor was answered by somebody else, or at the lock. */
export interface VisitorNews {
  readonly title: string;
  readonly content: string;
}
