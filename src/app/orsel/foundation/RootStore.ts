/** The stores of all open screens by their `rootStoreKey`, for debugging. */
export const RootStore: Partial<Record<string, object>> = {};
