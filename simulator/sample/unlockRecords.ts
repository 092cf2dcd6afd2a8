/*
 * Builds sample unlock and warning records for locks, placed in time relative to `now`. Constant
 * lists hold what differs between the records, and the exported functions add the times on each
 * call. A record's index sets its age, so the order of a list is its order in time, and inserting
 * a record makes the later ones older. Times are in milliseconds for `UnlockRecord` and in whole
 * seconds for the D1 types.
 */
import type { D1UnlockRecord, D1WarningRecord } from '@orsel/cloud/api/responses/d1';
import type { UnlockRecord } from '@orsel/cloud/api/responses/locks';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { HOUR } from '../world/Clock';
import { picture, video } from './urls';

const { UNLOCK_KEY_TYPE: key, D1_UNLOCK_KEY_TYPE: d1Key } = CONSTANT;

/**
 * `details` is spread last, so it can replace a default such as `userId: 1`.
 */
const unlock = (keyType: number, keyDisplayName: string, details: Partial<UnlockRecord> = {}) => ({
  keyType,
  keyDisplayName,
  operationType: 0,
  userId: 1,
  currentUser: false,
  ...details,
});

const remote = { operationType: 1 };
const unlocks = [
  unlock(key.REMOTE_UNLOCK, 'Robin', {
    ...remote,
    imageUrl: picture('door-visitor'),
    videoUrl: video('door-visitor'),
  }),
  unlock(key.FINGER_KEY, 'Leo', { userId: 2 }),
  unlock(key.IOS_BLE_KEY, 'Robin', { currentUser: true }),
  // User 255 stands for a temporary password.
  unlock(key.PWD_KEY, 'Visitor', { userId: 255 }),
  unlock(key.V_CARD_KEY, 'Grandma', { userId: 3 }),
  unlock(key.REMOTE_UNLOCK, 'Leo', { ...remote, imageUrl: picture('door-courier'), userId: 2 }),
  unlock(key.PWD_KEY, 'Leo', { userId: 2 }),
  unlock(key.IC_KEY, 'Grandma', { userId: 3 }),
  unlock(key.HUAWEI_KEY, 'Robin'),
  unlock(key.BAYONET_KEY, 'Grandma', { userId: 3 }),
  unlock(key.FACE_KEY, 'Leo', { userId: 2 }),
  unlock(key.PALM_KEY, 'Robin'),
];

/** Unlock records of a Tolvin lock, newest first. */
export const unlockRecords = (now: number): UnlockRecord[] =>
  unlocks.map((record, index) => ({
    ...record,
    logId: index + 1,
    time: now - (index + 1) * 7 * HOUR,
  }));

/**
 * `d1UnlockRecords` fills in the fields left out here, so the mechanical key's record gets
 * `lockUid` 0 and an empty name.
 */
const d1Unlocks: Partial<D1UnlockRecord>[] = [
  { type: d1Key.FINGER_UNLOCK_EVENT, lockUid: 1 },
  {
    type: d1Key.PHONE_UNLOCK_EVENT,
    displayName: 'Robin',
    taskType: CONSTANT.REMOTE_UNLOCK_TYPE.PIC,
    imageUrl: picture('door-visitor-turned'),
  },
  { type: d1Key.TEMP_PASSWORD_UNLOCK_EVENT, lockUid: 255 },
  { type: d1Key.PASSWORD_UNLOCK_EVENT, lockUid: 2 },
  { type: d1Key.IC_CARD_UNLOCK_EVENT, lockUid: 3 },
  { type: d1Key.MECHANICAL_KEY_UNLOCK_EVENT },
  { type: d1Key.FACE_UNLOCK_EVENT, lockUid: 1 },
];

/** Unlock records of a D1 lock, newest first. */
export const d1UnlockRecords = (now: number): D1UnlockRecord[] =>
  d1Unlocks.map((record, index) => ({
    type: d1Key.DEFAULT_UNLOCK_EVENT,
    lockUid: 0,
    displayName: '',
    ...record,
    openTime: Math.floor((now - (index + 1) * 9 * HOUR) / 1000),
  }));

const { D1_LEVEL1_WARNING_TYPE: serious, D1_LEVEL3_WARNING_TYPE: slight } = CONSTANT;
const d1Warnings = [
  { importanceLevel: 1, alarmType: serious.UNUSUAL_SHAKE_WARNING_EVENT },
  { importanceLevel: 3, alarmType: slight.LOW_POWER_WARNING_EVENT },
  { importanceLevel: 1, alarmType: serious.PASSWORD_FREEZE_WARNING_EVENT },
  { importanceLevel: 1, alarmType: serious.REVERSE_WARNING_EVENT },
];

/**
 * The first warning is 31 hours before `now`, and the fourth 4 * 31 = 124 hours. Dividing by 1000
 * turns milliseconds into seconds, and flooring drops the fraction.
 */
export const d1WarningRecords = (now: number): D1WarningRecord[] =>
  d1Warnings.map((record, index) => ({
    ...record,
    triggerTime: Math.floor((now - (index + 1) * 31 * HOUR) / 1000),
  }));
