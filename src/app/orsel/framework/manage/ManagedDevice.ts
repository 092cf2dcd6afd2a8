/** What is being managed, as the countdown of an idle management is told. */
export const ManagedDevice = { LOCK: 1, SANITIZER: 2 } as const;
