export type NativeModule<Contract extends object, Events extends object> = Contract & {
  addListener<Name extends keyof Events>(
    event: Name,
    handler: (payload: Events[Name]) => void,
  ): () => void;
};

export type NoEvents = Record<never, never>;
