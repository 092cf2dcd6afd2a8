export const DEVICE_ACCESSORY_TYPE = {
  /** No accessory. */
  DAN_JI: 0,
  /** Wired controller in a car. */
  XIAN_KONG: 1,
  /** Table base. */
  DI_ZUO: 2,
  /** Table base of L5 models. */
  L5_DI_ZUO: 3,
  /** Table base R-M3Ultra. */
  R_M3_Ultra: 4,
  /** Newer wired controller. */
  NEW_XIAN_KONG: 5,
} as const;
