declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** A visitor's screen has closed, and the home screen says how the visit ended. */
    onRemoteUnlockOtherOpt: VisitOutcomeMessage;
  }
}

/** How a visit ended. The home screen shows this after the visitor's screen has closed. */
export interface VisitOutcomeMessage {
  readonly title: string;
  readonly content: string;
}
