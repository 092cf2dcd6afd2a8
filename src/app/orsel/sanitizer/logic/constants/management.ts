/** Access to a sanitizer over Bluetooth or through the cloud. */
export const management = {
  MANAGEMENT_MODE: { NONE: 0, BLE_MODE: 1, MQTT_MODE: 2, BLE_AND_MQTT_MODE: 3 },
  /** The connection through which a message arrived. */
  MSG_TYPE: { BLE: 0, MQTT: 1 },
  /** Whether an MQTT message contains a frame of the sanitizer or a command of its accessory. */
  RECEIVE_MQTT_MSG_TYPE: { SANITIZER: 0, ACCESSORY: 1 },
  /** Commands with which the app starts and ends remote management, and the accessory's answers. */
  ACCESSORY_MSG_CMD: {
    APP_2_DEV_REQUEST_MANAGEMENT: 1,
    DEV_2_APP_REQUEST_SUCCESSFUL: 2,
    APP_2_DEV_CANCEL_MANAGEMENT: 3,
    DEV_2_APP_CANCEL_SUCCESSFUL: 4,
    DEV_2_APP_ER_USER_LIMIT_REACHED: 5,
  },
} as const;
