/** Links to locks and sanitizers, and how a lock gets its network. */
export const connections = {
  /** What the name of a lock's own Wi-Fi network begins with. */
  NET_CONFIG_PARAM: { SOFT_AP_SSID: 'D1_', SOFT_AP_SSID_L7: 'D1_', SOFT_AP_SSID_U6: 'D1_' },
  /** How far a D1 lock's network setup has come, as its cloud knows it. */
  NET_CONFIG_STATUS: { INIT: 0, SUCCESS: 1, TIMEOUT_OR_NOTEXIST: 2 },

  /** The lock channel: BLE with the phone as peripheral, or TCP to the lock's own network. */
  CONNECTION_TYPE: { BLE: 1, TCP: 2 },
  TCP_SOCKET_CONNECT_STATUS: {
    CONNECT_SUCCESS: 1,
    CONNECT_FAILURE: 2,
    DISCONNECT: 3,
    CONNECT_TIMEOUT: 4,
    NO_ROUTE_TO_HOST: 5,
  },
  MQTT_CONNECT_STATE: { CONNECT_SUCCESS: 1, CONNECT_FAILURE: 2 },
} as const;
