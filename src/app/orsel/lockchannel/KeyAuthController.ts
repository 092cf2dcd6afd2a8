import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE } from './dataBLE';
import { keyKinds, type SelectedKeyKind } from './keyKinds';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { u16Bytes, uidBytes } from './protocol/fields';
import type { LockUserRecord } from './records/LockUserRecord';
import type { NewKeyInfo } from './records/NewKeyInfo';

/** Adds keys to the managed lock. */
export class KeyAuthController extends CommandSender {
  createNewKeyInfo(
    kind: SelectedKeyKind,
    user: Pick<LockUserRecord, 'lockUserId'>,
    existingKeys: readonly { displayName: string }[] = [],
    prefix = '',
  ): NewKeyInfo {
    return {
      lockSn: managedLock().lockSn,
      lockUserId: user.lockUserId,
      admin: false,
      timered: false,
      forbidden: false,
      loss: false,
      rssiBase: 0,
      keyAuthFlag: 0,
      keyType: keyKinds[kind].keyType,
      displayName: generateKeyName(kind, existingKeys, prefix),
    };
  }

  sendAddKeyStartReq(kind: SelectedKeyKind, keyInfo: NewKeyInfo) {
    const payload = dataBLE.getAuthKeyData(kind, keyInfo);
    return this.send(ble.BLE_P_CMD_KEY_ADD_START_REQ, payload);
  }

  /** Acknowledges a detected key, so that the lock continues. */
  sendFoundAuthKey() {
    return this.send(ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_RET, [0]);
  }

  /** Acknowledges a step of a fingerprint scan, so that the lock continues. */
  sendUserFingerGuideAuthKey() {
    return this.send(ble.BLE_CMD_USER_FPM_REG_GUIDE_RET, [0, 0]);
  }

  sendKeyAddAbort(taskId = 0) {
    return this.send(ble.BLE_P_CMD_KEY_ADD_ABORT, u16Bytes(taskId));
  }

  sendSetUserLockPwd(password: string, lockUserId: number) {
    return this.send(ble.BLE_P_CMD_USER_SET_PASSWORD_REQ, async () => [
      lockUserId,
      0,
      ...(await this.channel.AESEncryptPwd(password)),
      0,
    ]);
  }

  // Over TCP the app answers the lock's requests for this phone's key. Over Bluetooth the native module does.

  sendAuthKeyId() {
    return this.send(ble.BLE_CMD_USER_KEY_ID_RET, async () => {
      const id = await this.channel.getCertId();
      if (!id) {
        // Otherwise the lock would store zeros as the phone's ID.
        throw new BLEException(BLEException.ERROR_BLE_ERROR, 'getCertId is error');
      }
      return uidBytes(id);
    });
  }

  /** `request`: payload of the lock's certificate request. */
  sendAuthKeyData(request: ArrayLike<number>) {
    return this.send(ble.BLE_CMD_REQ_GET_CERT_RET, async () => {
      const answer = await this.channel.getAuthPhoneKeyData(hexUtils.bytes2HexString(request));
      return hexUtils.hex2Bytes(answer) ?? [];
    });
  }

  openHuaweiWallet() {
    new SystemManager().openHuaweiWallet();
  }
}

function generateKeyName(
  kind: SelectedKeyKind,
  existingKeys: readonly { displayName: string }[],
  prefix: string,
): string {
  switch (kind) {
    case ble.SELECT_AUTH_SELF_PHONE:
    case ble.SELECT_AUTH_PHONE:
      return '手机';
    case ble.SELECT_AUTH_PWD:
      return '';
  }
  const taken = new Set(existingKeys.map(({ displayName }) => displayName));
  for (let number = 1; ; number += 1) {
    const name = `${prefix}${twoDigits(number)}`;
    if (!taken.has(name)) {
      return name;
    }
  }
}

export const managedKeys = () => KeyAuthController.getInstance();
