/** Connections to locks and sanitizers, and the network setup of locks. */
export const connections = {
  /** Name prefixes of the hotspots of D1 locks. The app uses only `SOFT_AP_SSID`. */
  NET_CONFIG_PARAM: { SOFT_AP_SSID: 'D1_', SOFT_AP_SSID_L7: 'D1_', SOFT_AP_SSID_U6: 'D1_' },
  /** Status of a D1 lock's network setup, as reported by the cloud. */
  NET_CONFIG_STATUS: { INIT: 0, SUCCESS: 1, TIMEOUT_OR_NOTEXIST: 2 },

  /** How the phone reaches a lock: BLE with the phone as peripheral, or TCP over the lock's hotspot. */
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
