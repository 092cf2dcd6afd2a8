import { alarms } from '@orsel/foundation/constants/alarms';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { records } from '@orsel/foundation/constants/records';
import {
  type DeviceDynamicRecord,
  RecordList,
} from '@orsel/generallock/records/DeviceDynamicRecord';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: way } = records;
const { LOCK_UPDATE_READY, BATTERY_CHANGE, BATTERY_CHANGE_SUBTYPE, STAY_TAKE_ALARM } =
  alarms.GENERAL_LOCK_WARNING_TYPE;
const { RETROACTIVE_UPLOAD } = alarms.GENERAL_LOCK_WARNING_DETECT_STATUS;
const UNLOCK = 0;

interface RecordLook {
  /** The colour of who did it. */
  readonly name: string;
  /** That of the time and of what happened. */
  readonly line: string;
  readonly isBold?: boolean;
}

const plain: RecordLook = { name: COLOR.COLOR_333333, line: COLOR.COLOR_999999 };
const settled: RecordLook = { name: COLOR.COLOR_333333, line: COLOR.COLOR_333333 };
const alarming: RecordLook = { name: COLOR.COLOR_FF0000, line: COLOR.COLOR_FF0000 };
const fromInside: RecordLook = { ...settled, isBold: true };
const byMechanicalKey: RecordLook = { name: '#1A73E8', line: '#1A73E8', isBold: true };
const usualUnlock: RecordLook = { name: '#2E7D32', line: '#2E7D32', isBold: true };

const ofKey: Readonly<Partial<Record<number, RecordLook>>> = {
  [key.INDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: fromInside,
  [key.OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: fromInside,
  [key.Electronic_door_unlock_EVENT]: fromInside,
  [key.mechanical_key_unlock_EVENT]: byMechanicalKey,
  [key.OPENED_DOOR]: plain,
};

/** How a forced user opens the door with each kind of key. */
const underDuress: Readonly<Partial<Record<number, number>>> = {
  [key.FINGER_KEY]: way.FINGER_THREAT_UNLOCK_EVENT,
  [key.PWD_KEY]: way.PASSWORD_THREAT_UNLOCK_EVENT,
  [key.PALM_KEY]: way.PALM_THREAT_UNLOCK_EVENT,
};

/** Lets the rows that matter stand out from the others. */
export function recordLook(record: DeviceDynamicRecord): RecordLook {
  if (record.recordType === RecordList.ALARM) {
    return isAlarming(record) ? alarming : settled;
  }
  if (record.recordType !== RecordList.OPERATE || record.type !== UNLOCK) {
    return plain;
  }
  const { keyType = key.UNKNOWN_KEY, optType } = record;
  const isForced = optType !== undefined && underDuress[keyType] === optType;
  return isForced ? alarming : (ofKey[keyType] ?? usualUnlock);
}

function isAlarming({ alarmType, subtype }: DeviceDynamicRecord): boolean {
  const isGoodNews =
    alarmType === BATTERY_CHANGE && subtype === BATTERY_CHANGE_SUBTYPE.MAIN_AND_BACKUP_BATT;
  return !!alarmType && alarmType !== LOCK_UPDATE_READY && !isGoodNews;
}

/** The lock had no network when it saw somebody, and sent the pictures later. */
export const cameLater = ({ recordType, alarmType, detectStatus }: DeviceDynamicRecord): boolean =>
  recordType === RecordList.ALARM &&
  alarmType === STAY_TAKE_ALARM &&
  detectStatus === RETROACTIVE_UPLOAD;
