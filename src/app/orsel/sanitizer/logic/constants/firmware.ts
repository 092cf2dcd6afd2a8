/** How firmware travels to a sanitizer over Bluetooth, piece by piece. */
export const firmware = {
  /** Kinds of piece: the description of the file, its data, and the last of its data. */
  START_PACKAGE: 0,
  MIDDLE_PACKAGE: 1,
  FINALLY_PACKAGE: 2,
  /** Bytes of firmware in one piece; fewer on slow phones. */
  EVERY_SIZE: 230,
  EVERY_SIZE_SMALL: 150,
  /** How often an unanswered piece is sent again before the transfer is given up. */
  RETRY_SEND_COUNT: 2,
  RESERVE_DATAS: '0x000x00',

  DEV_UPGRADE_STATE_FREE: -1,
  DEV_UPGRADE_STATE_READY: 0,
  DEV_UPGRADE_STATE_UPDING: 1,
  DEV_UPGRADE_STATE_SEND_FINISH: 2,
  DEV_UPGRADE_STATE_ERROR: 3,
  DEV_UPGRADE_STATE_FINISH: 4,
} as const;
