import { createCallBuilders, id, number, shape, text } from './call';
import { D1ApiPath as path } from './D1ApiPath';
import type { NetConfigStartInfo, WifiNetworkRow } from './responses/d1';

const { get, post } = createCallBuilders({ envelope: 'B', sessionHeader: 'sid' });

// Plain HTTP to the lock itself: no certificate, no session, never sent again.
const toLock = { session: 'none', once: true } as const;

/** What a D1 lock answers on its own access point, while it is put on the home network. */
export const configNetCalls = {
  CONFIG_NET_START: post(
    path.API_CONFIG_NET_START,
    { setNetworkTaskId: text },
    { ...toLock, response: shape<NetConfigStartInfo>(), timeout: 5000 },
  ),
  CONFIG_GET_WIFI_LIST: get(
    path.API_CONFIG_NET_GET_WIFI_LIST,
    {},
    { ...toLock, response: shape<WifiNetworkRow[]>() },
  ),
  CONFIG_NET_SET_KEY_INFO: post(
    path.API_CONFIG_NET_SET_KEY_INFO,
    { unlockAESKey: text, TOTPKey: text, uid: id, unlockPwd: text },
    toLock,
  ),
  /** The code ERROR_NET_CONFIG_PWD_ERROR is an answer, not a failure. */
  CONFIG_NET_SET_NET_INFO: post(
    path.API_CONFIG_NET_SET_NET_INFO,
    { authMode: number, SSID: text, PWD: text },
    toLock,
  ),
  /** `type`: 0 done, 1 given up. */
  CONFIG_NET_END: post(path.API_CONFIG_NET_END, { type: number }, toLock),
};
