declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onRemoteUnlockOtherOpt: VisitOutcomeMessage;
  }
}

/** How a visit ended. The home screen shows this after the visitor's screen has closed. */
export interface VisitOutcomeMessage {
  readonly title: string;
  readonly content: string;
}
