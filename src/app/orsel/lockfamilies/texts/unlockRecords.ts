import { records } from '@orsel/foundation/constants/records';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE } = records;

/** User ID of temporary passwords in unlock records. */
export const TEMP_PASSWORD_USER = 255;

const titles: Readonly<Record<number, string | undefined>> = {
  [key.BLE_KEY]: '蓝牙钥匙开锁',
  [key.BAYONET_KEY]: '卡扣钥匙开锁',
  [key.FINGER_KEY]: '指纹开锁',
  [key.HUAWEI_KEY]: '华为智卡开锁',
  [key.V_CARD_KEY]: '国密 V 卡开锁',
  [key.REMOTE_UNLOCK]: '手机远程开锁',
  [key.FACE_KEY]: '人脸开锁',
};

/** Returns the text for an unlock record from the cloud of Tolvin locks. */
export function getTolvinDisplayUnlockType(
  keyType: number,
  operationType: number,
  userId: number | string | undefined,
  card: { readonly supportWearKey: boolean },
): string {
  switch (keyType) {
    case key.IOS_BLE_KEY:
    case key.ANDROID_BLE_KEY:
    case key.UNKNOWN_KEY:
      return operationType === UNLOCK_KEY_OPT_TYPE.NORMAL ? '手机蓝牙开锁' : '手机远程开锁';
    case key.PWD_KEY:
      return Number.parseInt(String(userId), 10) === TEMP_PASSWORD_USER
        ? '临时密码开锁'
        : '密码开锁';
    case key.IC_KEY:
      // Locks that support wearables store them as IC cards.
      return card.supportWearKey ? '穿戴设备开锁' : '标准 IC 卡开锁';
    default:
      return titles[keyType] ?? '开锁';
  }
}
