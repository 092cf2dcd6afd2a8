/** How a sanitizer says that a request failed, where the app tells one failure from another. */
export const SanitizerReturnCode = {
  SUCCESS: 0,
  /** No network is set. */
  NO_WIFI_INFO: 2322,
  /** Still joining the network: another answer to the same request follows. */
  WIFI_JOIN_PENDING: 2323,
  /** The firmware's intermediate package must come first. */
  NEEDS_INTERMEDIATE_PACKAGE: 4100,
  /** This link has proved itself already: no random code is exchanged. */
  ALREADY_AUTHORISED: 4610,
  POWERED_OFF: 4613,
  SCREEN_IS_OFF: 4616,
} as const;
