import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { pace } from '../../../world/Pace';
import { concatFields, decodeZone, encodeZone, u16 } from '../fields';
import type { Lock } from '../Lock';
import { expectLength, type LockCommands, lockSuccess } from './Commands';
import { encodeLockClock } from './configuration';

const IN_PROGRESS = 1;
const NOT_FOUND = 100;
const WRONG_PASSWORD = 101;

/**
 * Joins a home network, even if the phone disconnects. `setting` contains the security type, the lengths of
 * name and password, and both texts.
 */
export function joinNetwork(lock: Lock, setting: Buffer): undefined {
  const [, nameLength = 0, passwordLength = 0] = setting;
  expectLength(setting, 3 + nameLength + passwordLength);
  const name = setting.toString('utf8', 3, 3 + nameLength);
  const password = setting.toString('utf8', 3 + nameLength);
  const { clock, wifi } = lock.world;
  const network = wifi.regularNetworks.find(({ ssid }) => ssid === name);
  const joinDurationMs = pace(lock.world).timeFor('joining');
  // Over Bluetooth, the hotspot stays open, because moving it would close the connection.
  const willHotspotMove =
    network && !lock.isOverBluetooth && lock.hotspot?.matchChannel(network, joinDurationMs);
  const sendResult = lock.whileConnected(() =>
    lock.send(ble.BLE_P_CMD_SET_PARAM_RET, encodeResult(lock)),
  );
  lock.networkResult = IN_PROGRESS;
  clock.schedule(joinDurationMs, () => {
    const errorCode = network ? WRONG_PASSWORD : NOT_FOUND;
    lock.networkResult = lock.faults.joinResult ?? (network?.password === password ? 0 : errorCode);
    if (lock.networkResult === 0) {
      lock.network = network;
    }
    // The move of the hotspot disconnects the phone. The phone then reconnects and requests the result.
    if (!willHotspotMove) {
      sendResult();
    }
  });
}

const encodeResult = ({ networkResult }: Lock) =>
  concatFields(u16(networkResult), ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING);

export const network: LockCommands = {
  /** Like real locks, finds weak networks only from the second scan on. */
  [ble.BLE_P_CMD_HOTSPOT_LIST_REQ](lock) {
    const minRssi = lock.hasScannedNetworks ? -100 : -65;
    lock.hasScannedNetworks = true;
    const found = lock.world.wifi.regularNetworks.filter(({ rssi }) => rssi >= minRssi);
    const networks = found.map(({ ssid, password, rssi }) => {
      const name = Buffer.from(ssid);
      return concatFields(Buffer.from(Int8Array.of(rssi)), password ? 2 : 0, name.length, name);
    });
    // The app skips the two zeros.
    return lockSuccess(networks.length, 0, 0, ...networks);
  },

  [ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_REQ]: encodeResult,

  /** Sets the clock from the internet, and the time zone from the command. */
  [ble.BLE_P_CMD_SNTP_REQ](lock, payload) {
    expectLength(payload, 1);
    if (!lock.settings.wifi || !lock.network) {
      return u16(NOT_FOUND);
    }
    // After a simulated failure to join, the lock is offline, although `lock.network` is still the previous
    // network.
    const { joinResult = 0 } = lock.faults;
    if (joinResult !== 0) {
      return u16(joinResult);
    }
    lock.time = { zone: decodeZone(payload[0] ?? 0), offset: 0 };
    return lockSuccess(encodeZone(lock.time.zone), encodeLockClock(lock));
  },
};
