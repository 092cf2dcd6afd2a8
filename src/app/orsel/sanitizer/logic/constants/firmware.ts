/** Firmware transfer over Bluetooth. */
export const firmware = {
  /** Types of chunks: the header of a file, its data, and the last chunk of its data. */
  START_PACKAGE: 0,
  MIDDLE_PACKAGE: 1,
  FINALLY_PACKAGE: 2,
  /** Bytes of firmware per chunk. Slow phones use the smaller size. */
  EVERY_SIZE: 230,
  EVERY_SIZE_SMALL: 150,
  RETRY_SEND_COUNT: 2,

  // The app doesn't use the following constants.
  RESERVE_DATAS: '0x000x00',
  DEV_UPGRADE_STATE_FREE: -1,
  DEV_UPGRADE_STATE_READY: 0,
  DEV_UPGRADE_STATE_UPDING: 1,
  DEV_UPGRADE_STATE_SEND_FINISH: 2,
  DEV_UPGRADE_STATE_ERROR: 3,
  DEV_UPGRADE_STATE_FINISH: 4,
} as const;
