declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onRemoteUnlockOtherOpt: VisitOutcomeMessage;
  }
}

/** Reports that another user or someone at the lock has answered the visitor. */
export interface VisitOutcomeMessage {
  readonly title: string;
  readonly content: string;
}
