/** A native module with its operations and events. */
export type NativeModule<Contract extends object, Events extends object> = Contract & {
  /** Returns an unsubscribe function. */
  addListener<Name extends keyof Events>(
    event: Name,
    handler: (payload: Events[Name]) => void,
  ): () => void;
};

/** For modules without events. */
export type NoEvents = Record<never, never>;
