import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import type { WifiNetwork } from '../../../wifi/Wifi';
import { concatFields, u16 } from '../../lock/fields';
import type { Sanitizer } from '../Sanitizer';
import {
  decodeTextField,
  encodeTextField,
  type SanitizerCommands,
  sanitizerSuccess,
  sendLater,
} from './Commands';

const NETWORKS_PER_PAGE = 3;
const [IN_PROGRESS, RESULT] = [0, 1];
const SECURED = 3;

const SCAN_DURATION_MS = 600;
const PAGE_INTERVAL_MS = 30;
const JOIN_DURATION_MS = 1200;

const authModeOf = ({ password }: WifiNetwork) => (password ? SECURED : 0);

function join(sanitizer: Sanitizer, ssid: string, password: string): number {
  const { accessory, world } = sanitizer;
  const found = world.wifi.regularNetworks.find(
    (one) => one.ssid === ssid && one.password === password,
  );
  accessory.isJoining = false;
  accessory.network = found;
  sanitizer.notifyChange();
  return found ? 0 : 1;
}

/** Wi-Fi commands. The Wi-Fi radio is in the accessory, not in the sanitizer. */
export const network: SanitizerCommands = {
  [ble.CMD_GET_DEVICE_WIFI_INFO]({ accessory: { network: joinedNetwork, hasWifi } }) {
    if (!hasWifi || !joinedNetwork) {
      return u16(SanitizerReturnCode.NO_WIFI_INFO);
    }
    const { ssid, password } = joinedNetwork;
    return sanitizerSuccess(
      encodeTextField(ssid, 32),
      encodeTextField(password, 64),
      authModeOf(joinedNetwork),
    );
  },

  /** Answers at once that the scan is in progress, then sends the networks in pages. */
  [ble.CMD_GET_WIFI_LIST](sanitizer, _content, link) {
    const networks = sanitizer.accessory.hasWifi ? sanitizer.world.wifi.regularNetworks : [];
    const total = Math.max(1, Math.ceil(networks.length / NETWORKS_PER_PAGE));
    for (let index = 0; index < total; index += 1) {
      const page = networks.slice(index * NETWORKS_PER_PAGE, (index + 1) * NETWORKS_PER_PAGE);
      // The signal strength is sent without its minus sign.
      const entries = page.map((one) =>
        concatFields(encodeTextField(one.ssid, 32), -one.rssi, authModeOf(one)),
      );
      const commandAndDelay = [
        ble.CMD_GET_WIFI_LIST,
        SCAN_DURATION_MS + index * PAGE_INTERVAL_MS,
      ] as const;
      sendLater(sanitizer, link, commandAndDelay, () =>
        sanitizerSuccess(RESULT, total, index, ...entries),
      );
    }
    return sanitizerSuccess(IN_PROGRESS);
  },

  [ble.CMD_SEND_WIFI_INFO](sanitizer, content, link) {
    const ssid = decodeTextField(content.subarray(0, 32));
    const password = decodeTextField(content.subarray(32, 96));
    sanitizer.accessory.isJoining = true;
    sanitizer.notifyChange();
    sendLater(sanitizer, link, [ble.CMD_SEND_WIFI_INFO, JOIN_DURATION_MS], () =>
      sanitizerSuccess(RESULT, join(sanitizer, ssid, password)),
    );
    // The second field is the result of `join`, which isn't known yet.
    return sanitizerSuccess(IN_PROGRESS, 0);
  },
};
