import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { pace } from '../../../world/Pace';
import { concatFields, decodeZone, encodeZone, u16 } from '../fields';
import type { Lock } from '../Lock';
import { expectLength, type LockCommands, lockSuccess } from './Commands';
import { encodeLockClock } from './configuration';

const UNDER_WAY = 1;
const NOT_FOUND = 100;
const REFUSED = 101;

/**
 * Command 21 for the network: kind, the lengths of name and password, then both. The lock goes on by
 * itself when the phone doesn't wait for the answer.
 */
export function joinNetwork(lock: Lock, setting: Buffer): undefined {
  const [, nameLength = 0, passwordLength = 0] = setting;
  expectLength(setting, 3 + nameLength + passwordLength);
  const name = setting.toString('utf8', 3, 3 + nameLength);
  const password = setting.toString('utf8', 3 + nameLength);
  const { clock, wifi } = lock.world;
  const network = wifi.regularNetworks.find(({ ssid }) => ssid === name);
  const joining = pace(lock.world).timeFor('joining');
  const moves = network && !lock.isOverBluetooth && lock.hotspot?.matchChannel(network, joining);
  const answer = lock.whileConnected(() =>
    lock.say(ble.BLE_P_CMD_SET_PARAM_RET, networkAnswer(lock)),
  );
  lock.networkResult = UNDER_WAY;
  clock.schedule(joining, () => {
    const refusal = network ? REFUSED : NOT_FOUND;
    lock.networkResult = lock.faults.joinResult ?? (network?.password === password ? 0 : refusal);
    if (lock.networkResult === 0) {
      lock.network = network;
    }
    if (!moves) {
      answer();
    }
  });
}

const networkAnswer = ({ networkResult }: Lock) =>
  concatFields(u16(networkResult), ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING);

export const network: LockCommands = {
  /** The first look finds only what is near. */
  [ble.BLE_P_CMD_HOTSPOT_LIST_REQ](lock) {
    const range = lock.hasScannedNetworks ? -100 : -65;
    lock.hasScannedNetworks = true;
    const found = lock.world.wifi.regularNetworks.filter(({ rssi }) => rssi >= range);
    const networks = found.map(({ ssid, password, rssi }) => {
      const name = Buffer.from(ssid);
      return concatFields(Buffer.from(Int8Array.of(rssi)), password ? 2 : 0, name.length, name);
    });
    return lockSuccess(networks.length, 0, 0, ...networks);
  },

  [ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_REQ]: networkAnswer,

  /** Takes the time from the network, for the zone that the phone names. */
  [ble.BLE_P_CMD_SNTP_REQ](lock, payload) {
    expectLength(payload, 1);
    if (!lock.settings.wifi || !lock.network) {
      return u16(NOT_FOUND);
    }
    // A network that it could not join has cost it none.
    const { joinResult = 0 } = lock.faults;
    if (joinResult !== 0) {
      return u16(joinResult);
    }
    lock.time = { zone: decodeZone(payload[0] ?? 0), offset: 0 };
    return lockSuccess(encodeZone(lock.time.zone), encodeLockClock(lock));
  },
};
