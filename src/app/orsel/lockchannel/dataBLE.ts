import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { keyKinds, type SelectedKeyKind } from './keyKinds';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { hasBit, packBits } from './protocol/fields';
import type { LockHotspot } from './records/LockHotspot';
import { keyBytes, packKeyFlags } from './records/LockKeyRecord';
import type { LockSysConfig } from './records/LockSysConfig';
import type { NewKeyInfo } from './records/NewKeyInfo';

/** Switches of the lock that are set by a byte, 0 or 1. */
const switches = {
  [ble.BLE_P_ACTION_PARAM_ID_SOUND_ENABLED]: 'openSound',
  [ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED]: 'wifiEnable',
  [ble.BLE_P_ACTION_PARAM_ID_REMOTE_ENABLED]: 'openRemote',
  [ble.BLE_P_ACTION_PARAM_ID_CLOSE_CHECK]: 'closeCheck',
  [ble.BLE_P_ACTION_PARAM_ID_UPLOAD_ENABLED]: 'uploadLogList',
  [ble.BLE_P_ACTION_PARAM_ID_ANTI_PRY_ENABLED]: 'thiefPry',
} as const;

/** One of BLE_P_ACTION_PARAM_ID_…. */
export type LockParameter =
  | keyof typeof switches
  | typeof ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING
  | typeof ble.BLE_P_ACTION_PARAM_ID_CONFIG_VOLUME;

/** What a parameter may be set to, by the field in which the lock's record has it. */
export type LockSettings = Partial<
  Pick<LockSysConfig, (typeof switches)[keyof typeof switches] | 'hotspot' | 'sysVolume'>
>;

/** How the door may be opened. */
export type UnlockModes = Pick<
  LockSysConfig,
  'openUserPwd' | 'fingerEnable' | 'cardEnable' | 'phoneEnable' | 'backPhoneEnable'
>;

/** The payloads with which the lock is set up. */
export const dataBLE = {
  /** Asks the lock to add a key. Nothing for a password, which is no key to be read in. */
  getAuthKeyData(kind: SelectedKeyKind, keyInfo: NewKeyInfo): number[] {
    if (kind === ble.SELECT_AUTH_PWD) {
      return [];
    }
    const { lockSn, displayName, lockUserId, rssiBase } = keyInfo;
    const keyAuthFlag = lockSn === null ? keyInfo.keyAuthFlag : packKeyFlags(keyInfo);
    return [
      keyKinds[kind].start,
      ...keyBytes({ keyId: lockSn ?? '', keyAuthFlag, displayName, lockUserId, rssi: rssiBase }),
    ];
  },

  /** The parameter's value in `settings`. That of the network holds its password. */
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

  setUnlockMode(modes: UnlockModes): number {
    const { openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable } = modes;
    return packBits(openUserPwd, fingerEnable, cardEnable, phoneEnable, backPhoneEnable);
  },

  /** Whether new firmware is an update; otherwise it is an upgrade. */
  parseIsUpdPage(updFlag: number): boolean {
    return !hasBit(updFlag, 6) && !hasBit(updFlag, 7);
  },

  /** Whole hours east of UTC in one byte. */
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
