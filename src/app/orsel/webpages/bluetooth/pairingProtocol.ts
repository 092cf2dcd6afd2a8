/** Reasons for a Bluetooth failure, which the pairing page explains to the user. */
export const BLE_ERROR_TYPE = {
  BLUETOOTH_NOT_ENABLED: 'bluetooth_not_enabled',
  PERMISSION_DENIED: 'permission_denied',
  SCAN_TIMEOUT: 'scan_timeout',
  CONNECTION_FAILED: 'connection_failed',
  SERVICE_DISCOVERY_FAILED: 'service_discovery_failed',
  CHARACTERISTIC_OPERATION_FAILED: 'characteristic_operation_failed',
  DEVICE_NOT_MATCHED: 'device_not_matched',
  UNKNOWN_ERROR: 'unknown_error',
} as const;

const SERVICE_UUID = '0000fa00-0000-1000-8000-00805f9b34fb';

// Protocol between the pairing page and the device. The app only forwards their messages: the constants below
// are for the simulated device and the tests.

export const BLE_GATT = {
  SERVICE_UUID,
  CHARACTERISTIC: {
    WRITE: '0000ea01-0000-1000-8000-00805f9b34fb',
    NOTIFY: '0000ea02-0000-1000-8000-00805f9b34fb',
  },
  // Timeouts of the page, in milliseconds
  SCAN_TIMEOUT: 30_000,
  CONNECT_TIMEOUT: 10_000,
  SERVICE_DISCOVERY_TIMEOUT: 5000,
} as const;

export const DEVICE_MATCH_RULES = {
  REQUIRED_SERVICE_UUID: SERVICE_UUID,
  /** Prefix of the device's Bluetooth name. */
  NAME_PATTERN: 'BJ6_',
  MAC_PATTERN: null,
} as const;

/** First byte of each message. */
export const CMD = {
  GET_NETWORK_STATUS: 1,
  GET_NETWORK_STATUS_ACK: 2,
  CONFIG_NETWORK: 5,
  CONFIG_NETWORK_ACK: 6,
  GET_LOCK_INFO: 7,
  GET_LOCK_INFO_ACK: 8,
  START_BINDING_PROCESS: 9,
  START_BINDING_PROCESS_ACK: 10,
  SCAN_NETWORK_LIST: 11,
  SCAN_NETWORK_LIST_ACK: 12,
  SCAN_NETWORK_LIST_NEXT: 13,
} as const;

export const NETWORK_STATUS = {
  CONFIG_SUCCESS: 0,
  CONFIG_FAILED: 1,
  CONNECTING: 4,
  WIFI_CONNECTED: 5,
  WIFI_CONNECT_FAILED: 6,
  CLOUD_CONNECTED: 7,
  CLOUD_CONNECT_FAILED: 8,
} as const;
