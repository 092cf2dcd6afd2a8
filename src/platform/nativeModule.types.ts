/** A native module: its operations, and the events that it raises by name and payload. */
export type NativeModule<Contract extends object, Events extends object> = Contract & {
  /** Gives back the function that ends the subscription. */
  addListener<Name extends keyof Events>(
    event: Name,
    handler: (payload: Events[Name]) => void,
  ): () => void;
};

/** For modules that raise no events. */
export type NoEvents = Record<never, never>;
