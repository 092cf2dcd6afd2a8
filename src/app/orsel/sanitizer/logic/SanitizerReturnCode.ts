/** Return codes of a sanitizer that the app handles individually. */
export const SanitizerReturnCode = {
  SUCCESS: 0,
  /** No Wi-Fi network is configured. */
  NO_WIFI_INFO: 2322,
  /** The accessory is still joining the Wi-Fi network. Another answer to the same command follows. */
  WIFI_JOIN_PENDING: 2323,
  /** An intermediate firmware package has to be installed first. */
  NEEDS_INTERMEDIATE_PACKAGE: 4100,
  /** The connection is already authenticated, so the sanitizer sends no random code. */
  ALREADY_AUTHORISED: 4610,
  POWERED_OFF: 4613,
  SCREEN_IS_OFF: 4616,
} as const;
