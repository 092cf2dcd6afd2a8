import { createCallBuilders, id, number, shape, text } from './call';
import { D1ApiPath as path } from './D1ApiPath';
import type { NetConfigStartInfo, WifiNetworkRow } from './responses/d1';

// Envelope B: responses have the format {code, desc, data}.
const { get, post } = createCallBuilders({ envelope: 'B', sessionHeader: 'sid' });

const lockOptions = { session: 'none', noRetry: true } as const;

/** Calls to a D1 lock on its hotspot, to connect the lock to the home Wi-Fi. */
export const configNetCalls = {
  /** `setNetworkTaskId`: the ID of this setup, from GET_CONFIG_NET_TASK_ID. */
  CONFIG_NET_START: post(
    path.API_CONFIG_NET_START,
    { setNetworkTaskId: text },
    { ...lockOptions, response: shape<NetConfigStartInfo>(), timeout: 5000 },
  ),
  CONFIG_GET_WIFI_LIST: get(
    path.API_CONFIG_NET_GET_WIFI_LIST,
    {},
    { ...lockOptions, response: shape<WifiNetworkRow[]>() },
  ),
  CONFIG_NET_SET_KEY_INFO: post(
    path.API_CONFIG_NET_SET_KEY_INFO,
    { unlockAESKey: text, TOTPKey: text, uid: id, unlockPwd: text },
    lockOptions,
  ),
  /** Also resolves if the Wi-Fi password is wrong, with the code ERROR_NET_CONFIG_PWD_ERROR. */
  CONFIG_NET_SET_NET_INFO: post(
    path.API_CONFIG_NET_SET_NET_INFO,
    { authMode: number, SSID: text, PWD: text },
    lockOptions,
  ),
  /** `type`: 0 = finished, 1 = cancelled. */
  CONFIG_NET_END: post(path.API_CONFIG_NET_END, { type: number }, lockOptions),
};
