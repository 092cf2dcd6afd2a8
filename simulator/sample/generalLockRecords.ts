import type {
  CaptureRecordRow,
  OperateRecordRow,
  WarningRecordRow,
} from '@orsel/cloud/api/responses/generalLock';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { picture, video } from './urls';

const {
  UNLOCK_KEY_TYPE: key,
  UNLOCK_KEY_OPT_TYPE: optTypes,
  GENERAL_LOCK_WARNING_TYPE: alarm,
  GENERAL_LOCK_WARNING_DETECT_STATUS: detectStatus,
} = CONSTANT;

const HOUR_S = 60 * 60;
const visitor = { imageUrl: picture('door-visitor'), videoUrl: video('door-visitor') };

type Event = Pick<OperateRecordRow, 'type' | 'data'> & { imageUrl?: string; videoUrl?: string };

const robin = { localUserId: 1, localUserName: 'Robin', userId: 101, userNickname: 'Robin' };
const leo = { localUserId: 2, localUserName: 'Leo', userId: 102, userNickname: 'Leo' };
const nobody = { localUserId: 0, localUserName: '', userId: 0, userNickname: '' };

const unlocked = (keyType: number, user = robin, optType: number = optTypes.NORMAL): Event => ({
  type: 0,
  data: { keyType, optType, ...user },
});

/**
 * Robin has remotely changed Leo's entry in the list of users, or one of Leo's keys, phones or passwords.
 * `result` 0 is success.
 */
const remoteChange = (type: number, targetName = '', result = 0): Event => ({
  type,
  data: {
    uid: 101,
    userNickname: 'Robin',
    handlerType: 0,
    target: 2,
    targetName,
    tgtOwnerId: 2,
    tgtOwnerName: 'Leo',
    result,
  },
});

const operationByRobin = (type: number, data: object): Event => ({
  type,
  data: { uid: 101, userNickname: 'Robin', result: 0, ...data },
});

/** `generallock/types.ts` in the app describes the types and their data. */
const events: readonly Event[] = [
  { ...unlocked(key.FINGER_KEY), ...visitor },
  // The lock was locked.
  { type: 1 },
  unlocked(key.FACE_KEY, leo),
  // User 255 stands for a temporary password.
  unlocked(key.PWD_KEY, { ...nobody, localUserId: 255 }),
  unlocked(key.PWD_KEY, leo, optTypes.PASSWORD_THREAT_UNLOCK_EVENT),
  unlocked(key.IOS_BLE_KEY, robin, optTypes.REMOTE_UNLOCK_EVENT),
  unlocked(key.PALM_KEY),
  unlocked(key.V_CARD_KEY, leo),
  unlocked(key.IC_KEY, leo),
  unlocked(key.HUAWEI_KEY),
  unlocked(key.Electronic_door_unlock_EVENT, nobody),
  unlocked(key.mechanical_key_unlock_EVENT, nobody),
  unlocked(key.OPENED_DOOR, nobody),
  unlocked(key.INDOOR_MECHANICAL_KEY_UNLOCK_EVENT, nobody),
  unlocked(key.OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT, nobody),
  unlocked(key.REMOTE_UNLOCK, leo, optTypes.REMOTE_UNLOCK_EVENT),
  // A remote unlocking has timed out, failed, or was cancelled.
  { type: 2, data: { unlockType: 1 } },
  { type: 3, data: { unlockType: 1, optUserName: 'Leo', reason: 0 } },
  { type: 4, data: { unlockType: 1, optUserName: 'Robin' } },
  // Robin disabled and enabled Leo, and then Leo's card.
  remoteChange(5, 'Leo'),
  remoteChange(6, 'Leo'),
  remoteChange(7, "Leo's card"),
  remoteChange(8, "Leo's card"),
  // Adding a phone succeeded. Deleting it failed.
  remoteChange(9, '+86 138****0002'),
  remoteChange(10, '+86 138****0002', 1),
  // A password was added. Changing it failed, because the old password was wrong (446). Then it was deleted.
  remoteChange(11),
  remoteChange(12, '', 446),
  remoteChange(13),
  // Settings, monitoring, themes, and features such as the child lock.
  { type: 14, data: { initiatorType: 1, uid: 101, uidNickname: 'Robin', setVal: '1', result: 0 } },
  operationByRobin(15, {}),
  operationByRobin(16, { optType: 2, targetUserName: 'Leo', targetThemeName: 'Sunset' }),
  operationByRobin(17, { type: 'm_lock', val: 1, initiatorType: 1, submitType: 1 }),
  operationByRobin(17, { type: 'm_arm', val: 0, initiatorType: 0 }),
  operationByRobin(17, { type: 'm_child', val: 1, initiatorType: 1, submitType: 0 }),
  operationByRobin(17, { type: 'm_care', val: 1, initiatorType: 1, submitType: 1 }),
  // Users and keys were changed at the lock.
  { type: 18, data: { optType: 0, userName: 'Leo' } },
  { type: 18, data: { optType: 2, userName: 'Leo', keyType: 0 } },
  { type: 18, data: { optType: 3, userName: 'Leo', keyType: 4 } },
  { type: 18, data: { optType: 4, localUid: 2 } },
  { type: 18, data: { optType: 1, userName: 'Guest' } },
  // Voice messages. Then passage mode was turned on and off, and the door was opened in passage mode.
  operationByRobin(19, { optType: 0, targetUserName: 'Leo' }),
  operationByRobin(19, { optType: 1, targetUserName: 'Leo' }),
  operationByRobin(22, { optType: 1 }),
  operationByRobin(22, { optType: 0 }),
  operationByRobin(23, {}),
];

const roomCard = { authType: 1, masterUid: '0C71' };

/** For locks that also accept the keys of their building. */
const buildingEvents: readonly Event[] = [
  // Unlocked with a room card that isn't assigned to a lock user, then with one that is assigned to Robin.
  {
    type: 0,
    data: { keyType: key.V_CARD_KEY, optType: optTypes.NORMAL, ...roomCard },
    ...visitor,
  },
  {
    type: 0,
    data: { keyType: key.V_CARD_KEY, optType: optTypes.NORMAL, ...roomCard, identityId: 1 },
  },
  // The card was added, assigned to Leo, reassigned to Robin, and deleted.
  { type: 24, data: roomCard, ...visitor },
  { type: 26, data: { ...roomCard, userName: 'Leo' } },
  { type: 27, data: { ...roomCard, oldUserName: 'Leo', userName: 'Robin' } },
  { type: 25, data: roomCard },
];

const warning = (alarmType: number, subtype?: number, importanceLevel = 1) => ({
  alarmType,
  importanceLevel,
  ...(subtype !== undefined && { subtype }),
});

const warnings = [
  {
    ...warning(alarm.STAY_TAKE_ALARM, undefined, 3),
    detectStatus: detectStatus.RETROACTIVE_UPLOAD,
    alarmUrl: visitor.imageUrl,
    alarmVideoUrl: visitor.videoUrl,
  },
  { ...warning(alarm.SPY_ERR_ALARM), alarmUrl: picture('door-courier') },
  warning(alarm.LOW_BATERRY_ALARM, alarm.LOW_BATERRY_ALARM_SUBTYPE.MAIN_BATT_LOW),
  warning(alarm.LOW_BATERRY_ALARM, alarm.LOW_BATERRY_ALARM_SUBTYPE.AUXILIARY_BATT_LOW),
  warning(alarm.PASSWORD_ERR_ALARM),
  warning(alarm.FINGER_ERR_ALARM),
  warning(alarm.NFC_ERR_ALARM),
  warning(alarm.FACE_ERR_ALARM),
  warning(alarm.MKEY_ERR_ALARM),
  warning(alarm.PASSWORD_THREAT_ALARM),
  warning(alarm.FINGER_THREAT_ALARM, undefined, 3),
  warning(alarm.LOCK_UNUSUAL, undefined, 3),
  warning(alarm.ARM_STATUS_ILLEGAL_UNLOCK, alarm.ARM_STATUS_ALARM_SUBTYPE.electronic, 3),
  warning(alarm.LOCK_BODY_ALARM, alarm.LOCK_BODY_ALARM_SUBTYPE.CLOSE_FAILED, 3),
  warning(alarm.BATTERY_CHANGE, alarm.BATTERY_CHANGE_SUBTYPE.MAIN_AND_BACKUP_BATT, 3),
  warning(alarm.ONE_KEY_CARE_ALARM, undefined, 3),
  warning(alarm.LOCK_UPDATE_READY, undefined, 3),
];

/**
 * Pictures from the camera. `type` is the reason: the doorbell (0), a temporary password (1), or the lock's
 * function "Family Call" (2).
 */
const captures = [
  { type: 0, ...visitor },
  { type: 1, imageUrl: picture('door-courier') },
  { type: 0, imageUrl: picture('door-empty') },
  { type: 2, ...visitor },
  // The paid storage has expired: one record offers to renew it, the other has lost its picture.
  // Videos were stored for 7 days (`spec`), pictures for 30.
  { type: 0, ...visitor, isDisplayPay: true, spec: 7, imageKeepDays: 30 },
  { type: 0, ...visitor, isExpiredImage: true },
];

/** Adds IDs and times: newest first, one row every `hours` hours. */
const addTimes = <Row>(rows: readonly Row[], deviceId: string, now: number, hours: number) =>
  rows.map((row, index) => {
    const time = Math.floor(now / 1000) - (index + 1) * hours * HOUR_S;
    return { ...row, id: index + 1, deviceId, time, ctime: time * 1000 };
  });

/** One record every three hours for 30 days, which is how long the cloud stores records. */
const RECORD_COUNT = (30 * 24) / 3;

const eventsOfMonth = Array.from({ length: RECORD_COUNT }, () => events)
  .flat()
  .slice(0, RECORD_COUNT);

export const operateRecords = (
  deviceId: string,
  now: number,
  acceptsBuildingKeys = false,
): OperateRecordRow[] =>
  addTimes([...(acceptsBuildingKeys ? buildingEvents : []), ...eventsOfMonth], deviceId, now, 3);

export const captureRecords = (deviceId: string, now: number): CaptureRecordRow[] =>
  addTimes(captures, deviceId, now, 20);

export const warningRecords = (deviceId: string, now: number): WarningRecordRow[] =>
  addTimes(warnings, deviceId, now, 26).map(({ time, ...row }) => ({ ...row, triggerTime: time }));
