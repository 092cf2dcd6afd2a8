/** The stores of all open screens by their `rootStoreKey`, for debugging. The app itself doesn't read it. */
export const RootStore: Partial<Record<string, object>> = {};
