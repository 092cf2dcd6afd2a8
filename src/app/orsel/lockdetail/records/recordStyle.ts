import { alarms } from '@orsel/foundation/constants/alarms';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { records } from '@orsel/foundation/constants/records';
import {
  type DeviceDynamicRecord,
  RecordType,
} from '@orsel/generallock/records/DeviceDynamicRecord';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: optTypes } = records;
const { LOCK_UPDATE_READY, BATTERY_CHANGE, BATTERY_CHANGE_SUBTYPE, STAY_TAKE_ALARM } =
  alarms.GENERAL_LOCK_WARNING_TYPE;
const { RETROACTIVE_UPLOAD } = alarms.GENERAL_LOCK_WARNING_DETECT_STATUS;
/** `type` of a record about an opened door. */
const UNLOCK = 0;

interface RecordStyle {
  readonly nameColor: string;
  /** Color of the line below the name, which contains the time and the event. */
  readonly lineColor: string;
  readonly isBold?: boolean;
}

const plain: RecordStyle = { nameColor: COLOR.COLOR_333333, lineColor: COLOR.COLOR_999999 };
const neutral: RecordStyle = { nameColor: COLOR.COLOR_333333, lineColor: COLOR.COLOR_333333 };
const alarming: RecordStyle = { nameColor: COLOR.COLOR_FF0000, lineColor: COLOR.COLOR_FF0000 };
const boldNeutral: RecordStyle = { ...neutral, isBold: true };
const byMechanicalKey: RecordStyle = { nameColor: '#1A73E8', lineColor: '#1A73E8', isBold: true };
const normalUnlock: RecordStyle = { nameColor: '#2E7D32', lineColor: '#2E7D32', isBold: true };

const stylesByKeyType: Readonly<Partial<Record<number, RecordStyle>>> = {
  [key.INDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: boldNeutral,
  [key.OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT]: boldNeutral,
  [key.Electronic_door_unlock_EVENT]: boldNeutral,
  [key.mechanical_key_unlock_EVENT]: byMechanicalKey,
  [key.OPENED_DOOR]: plain,
};

/** Maps the kind of key to the `optType` that stands for an unlock under duress. */
const underDuress: Readonly<Partial<Record<number, number>>> = {
  [key.FINGER_KEY]: optTypes.FINGER_THREAT_UNLOCK_EVENT,
  [key.PWD_KEY]: optTypes.PASSWORD_THREAT_UNLOCK_EVENT,
  [key.PALM_KEY]: optTypes.PALM_THREAT_UNLOCK_EVENT,
};

export function recordStyle(record: DeviceDynamicRecord): RecordStyle {
  if (record.recordType === RecordType.ALARM) {
    return isAlarming(record) ? alarming : neutral;
  }
  if (record.recordType !== RecordType.OPERATE || record.type !== UNLOCK) {
    return plain;
  }
  const { keyType = key.UNKNOWN_KEY, optType } = record;
  const isForced = optType !== undefined && underDuress[keyType] === optType;
  return isForced ? alarming : (stylesByKeyType[keyType] ?? normalUnlock);
}

function isAlarming({ alarmType, subtype }: DeviceDynamicRecord): boolean {
  const hasBothBatteries =
    alarmType === BATTERY_CHANGE && subtype === BATTERY_CHANGE_SUBTYPE.MAIN_AND_BACKUP_BATT;
  return !!alarmType && alarmType !== LOCK_UPDATE_READY && !hasBothBatteries;
}

/** True if the lock was offline when a person lingered at the door, and reported this alarm later. */
export const isLateUpload = ({
  recordType,
  alarmType,
  detectStatus,
}: DeviceDynamicRecord): boolean =>
  recordType === RecordType.ALARM &&
  alarmType === STAY_TAKE_ALARM &&
  detectStatus === RETROACTIVE_UPLOAD;
