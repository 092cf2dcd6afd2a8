/** States of the phone's Bluetooth, and of its connection to a sanitizer. */
export const bleConnection = {
  // Connection states, which arrive as events
  /** Connected. */
  BIND_SUCCESS: 0,
  /** Rejected by the sanitizer. */
  BIND_ERROR: -1,
  BLE_CONNECT_ERROR: -2,
  BLE_DISCONNECTED: -3,
  NOT_FOUND_DEVICE: -4,
  // The user has just turned Bluetooth off or on.
  BLE_OFF: -5,
  BLE_ON: -6,
  /** The app doesn't use this state. */
  DEVICE_OFF_LINE: -7,

  // States of the phone's Bluetooth, which the app checks before a scan
  /** On. */
  BLUETOOTH_OPEN_SUCCESS: 0,
  BLUETOOTH_NOT_SUPPORT: 1,
  BLUETOOTH_NOT_OPEN: 2,
  /** The app has no permission to use Bluetooth. */
  BLUETOOTH_NOT_AUTH: 3,
  /** Android only. Scanning requires the location services. */
  BLUETOOTH_GPS_NOT_OPEN: 4,

  // Purpose of a connection
  /** To bind the sanitizer, with or without a QR code. */
  CONNECT_DEVICE_TYPE_SCAN_CODE: 0,
  /** To manage the sanitizer. */
  CONNECT_DEVICE_TYPE_NORMAL: 1,

  // The app doesn't use the following constants.
  AUTO_CONNECT_TIMEOUT: 30000,
  GET_DEV_RSSI_TIMEOUT: 30000,
} as const;
