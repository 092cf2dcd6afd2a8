import type { IconName } from '@components/Icon';
import { alarms } from '@orsel/foundation/constants/alarms';
import { records } from '@orsel/foundation/constants/records';
import type { TitledIcon } from './TitledIcon';

// The cloud may send the numbers in the records of D1 locks as strings.

const unlockType = records.D1_UNLOCK_KEY_TYPE;
const unknownUnlock: TitledIcon = { title: '开锁', icon: 'keyVariant' };

const unlocks: Readonly<Record<number, TitledIcon | undefined>> = {
  [unlockType.FINGER_UNLOCK_EVENT]: { title: '指纹开锁', icon: 'fingerprint' },
  [unlockType.PASSWORD_UNLOCK_EVENT]: { title: '密码开锁', icon: 'dialpad' },
  [unlockType.IC_CARD_UNLOCK_EVENT]: { title: 'IC 卡开锁', icon: 'smartCardOutline' },
  [unlockType.MECHANICAL_KEY_UNLOCK_EVENT]: { title: '钥匙开锁', icon: 'keyVariant' },
  [unlockType.PHONE_UNLOCK_EVENT]: { title: '远程开锁', icon: 'cellphoneWireless' },
  [unlockType.FACE_UNLOCK_EVENT]: { title: '人脸开锁', icon: 'faceRecognition' },
  [unlockType.PALM_UNLOCK_EVENT]: { title: '掌纹开锁', icon: 'handBackRightOutline' },
  [unlockType.IRIS_UNLOCK_EVENT]: { title: '虹膜开锁', icon: 'eyeOutline' },
  [unlockType.TEMP_PASSWORD_UNLOCK_EVENT]: { title: '临时密码开锁', icon: 'timerLockOpenOutline' },
};

export const getD1DisplayUnlockType = (type: number | string): TitledIcon =>
  unlocks[Number.parseInt(String(type), 10)] ?? unknownUnlock;

const level1Type = alarms.D1_LEVEL1_WARNING_TYPE;
const frozen: TitledIcon = { title: '智能锁已冻结', icon: 'lockAlertOutline' };

const level1Alarms: Readonly<Record<number, TitledIcon | undefined>> = {
  [level1Type.UNUSUAL_SHAKE_WARNING_EVENT]: { title: '智能锁被撬', icon: 'vibrate' },
  [level1Type.FORCE_OPEN_DOOR_WARNING_EVENT]: { title: '强行开门', icon: 'doorOpen' },
  [level1Type.FINGER_FREEZE_WARNING_EVENT]: {
    title: '指纹尝试开锁被冻结',
    icon: 'fingerprintOff',
  },
  [level1Type.PASSWORD_FREEZE_WARNING_EVENT]: { title: '密码尝试开锁被冻结', icon: 'dialpad' },
  [level1Type.CARD_FREEZE_WARNING_EVENT]: { title: '卡尝试开锁被冻结', icon: 'cardRemoveOutline' },
  [level1Type.KEY_FREEZE_WARNING_EVENT]: { ...frozen, title: '钥匙尝试开锁被冻结' },
  [level1Type.REMOTE_FREEZE_WARNING_EVENT]: { ...frozen, title: '遥控尝试开锁被冻结' },
};
const lowPower: TitledIcon = { title: '电量低', icon: 'batteryAlertVariantOutline' };

interface Alarm {
  readonly importanceLevel: number | string;
  readonly alarmType: number | string;
}

export function getDisplayWarningType(alarm: Alarm): { title: string; icon?: IconName } {
  const level = Number.parseInt(String(alarm.importanceLevel), 10);
  const type = Number.parseInt(String(alarm.alarmType), 10);
  if (level === 1) {
    return level1Alarms[type] ?? frozen;
  }
  const isLowPower = level === 3 && type === alarms.D1_LEVEL3_WARNING_TYPE.LOW_POWER_WARNING_EVENT;
  return isLowPower ? lowPower : { title: '' };
}
