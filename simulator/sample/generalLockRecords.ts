import type {
  CaptureRecordRow,
  OperateRecordRow,
  WarningRecordRow,
} from '@orsel/cloud/api/responses/generalLock';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { picture, video } from './urls';

const {
  UNLOCK_KEY_TYPE: key,
  UNLOCK_KEY_OPT_TYPE: way,
  GENERAL_LOCK_WARNING_TYPE: alarm,
  GENERAL_LOCK_WARNING_DETECT_STATUS: arrival,
} = CONSTANT;

const HOUR = 60 * 60;
const visitor = { imageUrl: picture('door-visitor'), videoUrl: video('door-visitor') };

type Event = Pick<OperateRecordRow, 'type' | 'data'> & { imageUrl?: string; videoUrl?: string };

const robin = { localUserId: 1, localUserName: 'Robin', userId: 101, userNickname: 'Robin' };
const leo = { localUserId: 2, localUserName: 'Leo', userId: 102, userNickname: 'Leo' };
const nobody = { localUserId: 0, localUserName: '', userId: 0, userNickname: '' };

const unlocked = (keyType: number, user = robin, optType: number = way.NORMAL): Event => ({
  type: 0,
  data: { keyType, optType, ...user },
});

/** Something that Robin did to Leo, his key or his phone number from afar. */
const managed = (type: number, targetName = '', result = 0): Event => ({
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

const byRobin = (type: number, data: object): Event => ({
  type,
  data: { uid: 101, userNickname: 'Robin', result: 0, ...data },
});

const events: readonly Event[] = [
  { ...unlocked(key.FINGER_KEY), ...visitor },
  { type: 1 },
  unlocked(key.FACE_KEY, leo),
  unlocked(key.PWD_KEY, { ...nobody, localUserId: 255 }),
  unlocked(key.PWD_KEY, leo, way.PASSWORD_THREAT_UNLOCK_EVENT),
  unlocked(key.IOS_BLE_KEY, robin, way.REMOTE_UNLOCK_EVENT),
  unlocked(key.PALM_KEY),
  unlocked(key.V_CARD_KEY, leo),
  unlocked(key.IC_KEY, leo),
  unlocked(key.HUAWEI_KEY),
  unlocked(key.Electronic_door_unlock_EVENT, nobody),
  unlocked(key.mechanical_key_unlock_EVENT, nobody),
  unlocked(key.OPENED_DOOR, nobody),
  unlocked(key.INDOOR_MECHANICAL_KEY_UNLOCK_EVENT, nobody),
  unlocked(key.OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT, nobody),
  unlocked(key.REMOTE_UNLOCK, leo, way.REMOTE_UNLOCK_EVENT),
  { type: 2, data: { unlockType: 1 } },
  { type: 3, data: { unlockType: 1, optUserName: 'Leo', reason: 0 } },
  { type: 4, data: { unlockType: 1, optUserName: 'Robin' } },
  managed(5, 'Leo'),
  managed(6, 'Leo'),
  managed(7, "Leo's card"),
  managed(8, "Leo's card"),
  managed(9, '+86 138****0002'),
  managed(10, '+86 138****0002', 1),
  managed(11),
  managed(12, '', 446),
  managed(13),
  { type: 14, data: { initiatorType: 1, uid: 101, uidNickname: 'Robin', setVal: '1', result: 0 } },
  byRobin(15, {}),
  byRobin(16, { optType: 2, targetUserName: 'Leo', targetThemeName: 'Sunset' }),
  byRobin(17, { type: 'm_lock', val: 1, initiatorType: 1, submitType: 1 }),
  byRobin(17, { type: 'm_arm', val: 0, initiatorType: 0 }),
  byRobin(17, { type: 'm_child', val: 1, initiatorType: 1, submitType: 0 }),
  byRobin(17, { type: 'm_care', val: 1, initiatorType: 1, submitType: 1 }),
  { type: 18, data: { optType: 0, userName: 'Leo' } },
  { type: 18, data: { optType: 2, userName: 'Leo', keyType: 0 } },
  { type: 18, data: { optType: 3, userName: 'Leo', keyType: 4 } },
  { type: 18, data: { optType: 4, localUid: 2 } },
  { type: 18, data: { optType: 1, userName: 'Guest' } },
  byRobin(19, { optType: 0, targetUserName: 'Leo' }),
  byRobin(19, { optType: 1, targetUserName: 'Leo' }),
  byRobin(22, { optType: 1 }),
  byRobin(22, { optType: 0 }),
  byRobin(23, {}),
];

const roomCard = { authType: 1, masterUid: '0C71' };

/** Of locks that open to the keys of their building too. */
const ofBuilding: readonly Event[] = [
  { type: 0, data: { keyType: key.V_CARD_KEY, optType: way.NORMAL, ...roomCard }, ...visitor },
  { type: 0, data: { keyType: key.V_CARD_KEY, optType: way.NORMAL, ...roomCard, identityId: 1 } },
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
    detectStatus: arrival.RETROACTIVE_UPLOAD,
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

const captures = [
  { type: 0, ...visitor },
  { type: 1, imageUrl: picture('door-courier') },
  { type: 0, imageUrl: picture('door-empty') },
  { type: 2, ...visitor },
  { type: 0, ...visitor, isDisplayPay: true, spec: 7, imageKeepDays: 30 },
  { type: 0, ...visitor, isExpiredImage: true },
];

/** Newest first, `hours` apart. */
const spread = <Row>(rows: readonly Row[], deviceId: string, now: number, hours: number) =>
  rows.map((row, index) => {
    const time = Math.floor(now / 1000) - (index + 1) * hours * HOUR;
    return { ...row, id: index + 1, deviceId, time, ctime: time * 1000 };
  });

/** All of them, again and again: as much as the cloud keeps, when one comes every three hours. */
const aMonth = Array.from({ length: 8 }, () => events)
  .flat()
  .slice(0, 30 * 8);

export const operateRecords = (
  deviceId: string,
  now: number,
  isOfBuilding = false,
): OperateRecordRow[] => spread([...(isOfBuilding ? ofBuilding : []), ...aMonth], deviceId, now, 3);

export const captureRecords = (deviceId: string, now: number): CaptureRecordRow[] =>
  spread(captures, deviceId, now, 20);

export const warningRecords = (deviceId: string, now: number): WarningRecordRow[] =>
  spread(warnings, deviceId, now, 26).map(({ time, ...row }) => ({ ...row, triggerTime: time }));
