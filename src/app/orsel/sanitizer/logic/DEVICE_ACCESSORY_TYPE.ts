/** The accessory that a sanitizer is mounted on, as reported in its status. */
export const DEVICE_ACCESSORY_TYPE = {
  /** No accessory. */
  DAN_JI: 0,
  /** Wired controller in a car. */
  XIAN_KONG: 1,
  /** Table base. */
  DI_ZUO: 2,
  L5_DI_ZUO: 3,
  R_M3_Ultra: 4,
  NEW_XIAN_KONG: 5,
} as const;
