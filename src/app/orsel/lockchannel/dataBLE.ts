import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { keyKinds, type SelectedKeyKind } from './keyKinds';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { hasBit, packBits } from './protocol/fields';
import type { LockHotspot } from './records/LockHotspot';
import { keyBytes, packKeyFlags } from './records/LockKeyRecord';
import type { LockSysConfig } from './records/LockSysConfig';
import type { NewKeyInfo } from './records/NewKeyInfo';

/** On/off parameters of the lock, and their fields in `LockSysConfig`. */
const switches = {
  [ble.BLE_P_ACTION_PARAM_ID_SOUND_ENABLED]: 'openSound',
  [ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED]: 'wifiEnable',
  [ble.BLE_P_ACTION_PARAM_ID_REMOTE_ENABLED]: 'openRemote',
  [ble.BLE_P_ACTION_PARAM_ID_CLOSE_CHECK]: 'closeCheck',
  [ble.BLE_P_ACTION_PARAM_ID_UPLOAD_ENABLED]: 'uploadLogList',
  [ble.BLE_P_ACTION_PARAM_ID_ANTI_PRY_ENABLED]: 'thiefPry',
} as const;

export type LockParameter =
  | keyof typeof switches
  | typeof ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING
  | typeof ble.BLE_P_ACTION_PARAM_ID_CONFIG_VOLUME;

export type LockSettings = Partial<
  Pick<LockSysConfig, (typeof switches)[keyof typeof switches] | 'hotspot' | 'sysVolume'>
>;

export type UnlockModes = Pick<
  LockSysConfig,
  'openUserPwd' | 'fingerEnable' | 'cardEnable' | 'phoneEnable' | 'backPhoneEnable'
>;

/** Encodes the payloads of commands that configure the lock. */
export const dataBLE = {
  /** Payload of the command that adds a key. Empty for a password, which is set by another command. */
  getAuthKeyData(kind: SelectedKeyKind, keyInfo: NewKeyInfo): number[] {
    if (kind === ble.SELECT_AUTH_PWD) {
      return [];
    }
    const { lockSn, displayName, lockUserId, rssiBase } = keyInfo;
    // Without a serial number, `keyAuthFlag` already contains the flags.
    const keyAuthFlag = lockSn === null ? keyInfo.keyAuthFlag : packKeyFlags(keyInfo);
    return [
      keyKinds[kind].addCode,
      // A new key has no ID yet, so the lock's serial number takes its place.
      ...keyBytes({ keyId: lockSn ?? '', keyAuthFlag, displayName, lockUserId, rssi: rssiBase }),
    ];
  },

  /** Payload that sets parameter `id` to its value in `settings`. */
  setLockSetParam(id: LockParameter, settings: LockSettings): number[] {
    switch (id) {
      case ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING:
        return [id, ...hotspotBytes(settings.hotspot)];
      case ble.BLE_P_ACTION_PARAM_ID_CONFIG_VOLUME:
        return [id, settings.sysVolume ?? ble.LOCK_SYS_VOLUME.MEDIUM];
      default:
        return [id, Number(settings[switches[id]] ?? false)];
    }
  },

  /** Encodes the allowed ways to open the door as one byte. */
  setUnlockMode(modes: UnlockModes): number {
    const { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable } = modes;
    return packBits(openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable);
  },

  /** True if the app should call the new firmware an "update", false for an "upgrade". */
  parseIsUpdPage(updFlag: number): boolean {
    return !hasBit(updFlag, 6) && !hasBit(updFlag, 7);
  },

  /** Encodes a time zone ("Xone") as one byte. `hours`: east of UTC. */
  getNetTimeXone(hours: number): number {
    return (Math.abs(hours) << 3) | (hours < 0 ? 0x80 : 0);
  },
};

const noNetwork: LockHotspot = { hotSpotName: '', authMode: 0 };

function hotspotBytes({ authMode, hotSpotName, hotSpotPwd } = noNetwork): number[] {
  const name = utf8Bytes(hotSpotName);
  const password = utf8Bytes(hotSpotPwd);
  return [authMode, name.length, password.length, ...name, ...password];
}

const utf8Bytes = (text: string | undefined) => (text ? hexUtils.stringToBytesUTF8(text) : []);
