/** What a sanitizer is mounted on, as its status tells it. */
export const DEVICE_ACCESSORY_TYPE = {
  /** Nothing: it stands alone. */
  DAN_JI: 0,
  /** The wired controller of a car. */
  XIAN_KONG: 1,
  /** A table base. */
  DI_ZUO: 2,
  L5_DI_ZUO: 3,
  R_M3_Ultra: 4,
  NEW_XIAN_KONG: 5,
} as const;
