declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onRemoteUnlockOtherOpt: VisitOutcomeMessage;
  }
}

/** How a visitor was answered by somebody else, or at the lock. */
export interface VisitOutcomeMessage {
  readonly title: string;
  readonly content: string;
}
