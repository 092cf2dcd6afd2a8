/** How a sanitizer is reached, and what is said to the accessory through which the cloud does. */
export const management = {
  MANAGEMENT_MODE: { NONE: 0, BLE_MODE: 1, MQTT_MODE: 2, BLE_AND_MQTT_MODE: 3 },
  /** Over which link a message came. */
  MSG_TYPE: { BLE: 0, MQTT: 1 },
  /** Whose message an MQTT envelope holds: a frame of the sanitizer's, or the accessory's own. */
  RECEIVE_MQTT_MSG_TYPE: { SANITIZER: 0, ACCESSORY: 1 },
  ACCESSORY_MSG_CMD: {
    APP_2_DEV_REQUEST_MANAGEMENT: 1,
    DEV_2_APP_REQUEST_SUCCESSFUL: 2,
    APP_2_DEV_CANCEL_MANAGEMENT: 3,
    DEV_2_APP_CANCEL_SUCCESSFUL: 4,
    DEV_2_APP_ER_USER_LIMIT_REACHED: 5,
  },
} as const;
