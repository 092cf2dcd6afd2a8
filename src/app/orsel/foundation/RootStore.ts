/** The stores of the open screens, by slot name. For looking into the running app; nothing reads it. */
export const RootStore: Partial<Record<string, object>> = {};
