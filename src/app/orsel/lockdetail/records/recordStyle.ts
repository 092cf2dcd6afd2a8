import { alarms } from '@orsel/foundation/constants/alarms';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { records } from '@orsel/foundation/constants/records';
import {
  type DeviceDynamicRecord,
  RecordType,
} from '@orsel/generallock/records/DeviceDynamicRecord';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: way } = records;
const { LOCK_UPDATE_READY, BATTERY_CHANGE, BATTERY_CHANGE_SUBTYPE, STAY_TAKE_ALARM } =
  alarms.GENERAL_LOCK_WARNING_TYPE;
const { RETROACTIVE_UPLOAD } = alarms.GENERAL_LOCK_WARNING_DETECT_STATUS;
const UNLOCK = 0;

interface RecordStyle {
  /** The colour of who did it. */
  readonly nameColor: string;
  /** That of the time and of what happened. */
  readonly lineColor: string;
  readonly isBold?: boolean;
}

const plain: RecordStyle = { nameColor: COLOR.COLOR_333333, lineColor: COLOR.COLOR_999999 };
const settled: RecordStyle = { nameColor: COLOR.COLOR_333333, lineColor: COLOR.COLOR_333333 };
const alarming: RecordStyle = { nameColor: COLOR.COLOR_FF0000, lineColor: COLOR.COLOR_FF0000 };
const fromInside: RecordStyle = { ...settled, isBold: true };
const byMechanicalKey: RecordStyle = { nameColor: '#1A73E8', lineColor: '#1A73E8', isBold: true };
const usualUnlock: RecordStyle = { nameColor: '#2E7D32', lineColor: '#2E7D32', isBold: true };

const ofKey: Readonly<Partial<Record<number, RecordStyle>>> = {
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
export function recordStyle(record: DeviceDynamicRecord): RecordStyle {
  if (record.recordType === RecordType.ALARM) {
    return isAlarming(record) ? alarming : settled;
  }
  if (record.recordType !== RecordType.OPERATE || record.type !== UNLOCK) {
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
export const isLateUpload = ({
  recordType,
  alarmType,
  detectStatus,
}: DeviceDynamicRecord): boolean =>
  recordType === RecordType.ALARM &&
  alarmType === STAY_TAKE_ALARM &&
  detectStatus === RETROACTIVE_UPLOAD;
