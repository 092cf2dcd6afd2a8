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
/** Kinds of an answer: under way, and the thing itself. */
const [UNDER_WAY, RESULT] = [0, 1];
const SECURED = 3;

// Milliseconds
const TO_SCAN = 600;
const BETWEEN_PAGES = 30;
const TO_JOIN = 1200;

const authOf = ({ password }: WifiNetwork) => (password ? SECURED : 0);

/** Gives 0 when the accessory has joined. */
function join(sanitizer: Sanitizer, name: string, password: string): number {
  const { accessory, world } = sanitizer;
  const found = world.wifi.regularNetworks.find(
    (one) => one.ssid === name && one.password === password,
  );
  accessory.isJoining = false;
  accessory.network = found;
  sanitizer.notifyChange();
  return found ? 0 : 1;
}

/** The Wi-Fi of the base in which the sanitizer sits. */
export const network: SanitizerCommands = {
  [ble.CMD_GET_DEVICE_WIFI_INFO]({ accessory: { network: joinedOne, hasWifi } }) {
    if (!hasWifi || !joinedOne) {
      return u16(SanitizerReturnCode.NO_WIFI_INFO);
    }
    const { ssid, password } = joinedOne;
    return sanitizerSuccess(
      encodeTextField(ssid, 32),
      encodeTextField(password, 64),
      authOf(joinedOne),
    );
  },

  /** First that it looks around, then the networks in pages. */
  [ble.CMD_GET_WIFI_LIST](sanitizer, _content, link) {
    const networks = sanitizer.accessory.hasWifi ? sanitizer.world.wifi.regularNetworks : [];
    const total = Math.max(1, Math.ceil(networks.length / NETWORKS_PER_PAGE));
    for (let index = 0; index < total; index += 1) {
      const page = networks.slice(index * NETWORKS_PER_PAGE, (index + 1) * NETWORKS_PER_PAGE);
      const entries = page.map((one) =>
        concatFields(encodeTextField(one.ssid, 32), -one.rssi, authOf(one)),
      );
      const when = [ble.CMD_GET_WIFI_LIST, TO_SCAN + index * BETWEEN_PAGES] as const;
      sendLater(sanitizer, link, when, () => sanitizerSuccess(RESULT, total, index, ...entries));
    }
    return sanitizerSuccess(UNDER_WAY);
  },

  /** First that it has understood, then how it went. */
  [ble.CMD_SEND_WIFI_INFO](sanitizer, content, link) {
    const name = decodeTextField(content.subarray(0, 32));
    const password = decodeTextField(content.subarray(32, 96));
    sanitizer.accessory.isJoining = true;
    sanitizer.notifyChange();
    sendLater(sanitizer, link, [ble.CMD_SEND_WIFI_INFO, TO_JOIN], () =>
      sanitizerSuccess(RESULT, join(sanitizer, name, password)),
    );
    return sanitizerSuccess(UNDER_WAY, 0);
  },
};
