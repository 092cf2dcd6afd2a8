import { alarms } from '@orsel/foundation/constants/alarms';
import { records } from '@orsel/foundation/constants/records';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { formatRecordTitle } from './formatRecordTitle';
import { recordStyle } from './recordStyle';

const { UNLOCK_KEY_TYPE: key, UNLOCK_KEY_OPT_TYPE: optTypes } = records;
const { BATTERY_CHANGE, LOCK_UPDATE_READY, SPY_ERR_ALARM } = alarms.GENERAL_LOCK_WARNING_TYPE;

const [dark, grey, red, green, blue] = ['#333333', '#999999', '#FF0000', '#2E7D32', '#1A73E8'];
const unlock = (keyType: number, optType: number = optTypes.NORMAL) => ({
  recordType: 1,
  type: 0,
  keyType,
  optType,
});
const alarm = (alarmType?: number, subtype?: number) => ({ recordType: 3, alarmType, subtype });

// Columns: title, record, color of the name, color of the line below it, bold.
test.each<[string, Partial<DeviceDynamicRecord>, string?, string?, boolean?]>([
  ['an ordinary unlock', unlock(key.FINGER_KEY), green, green, true],
  ['an unlock under duress', unlock(key.FINGER_KEY, optTypes.FINGER_THREAT_UNLOCK_EVENT), red, red],
  [
    'a password with `optType` 14, which means duress only for fingerprints',
    unlock(key.PWD_KEY, 14),
    green,
    green,
    true,
  ],
  ['a mechanical key', unlock(key.mechanical_key_unlock_EVENT), blue, blue, true],
  ['a button inside the door', unlock(key.Electronic_door_unlock_EVENT), dark, dark, true],
  ['an open door', unlock(key.OPENED_DOOR), dark, grey],
  ['another operation', { recordType: 1, type: 5 }, dark, grey],
  ['a captured picture', { recordType: 2, type: 0, keyType: key.FINGER_KEY }, dark, grey],
  ['an alarm', alarm(SPY_ERR_ALARM), red, red],
  ['a missing battery', alarm(BATTERY_CHANGE, 0), red, red],
  ['two working batteries', alarm(BATTERY_CHANGE, 2), dark, dark],
  ['a firmware update', alarm(LOCK_UPDATE_READY), dark, dark],
])('sets the colors for %s', (_, record, ...[nameColor, lineColor, isBold]) => {
  expect(recordStyle(record as DeviceDynamicRecord)).toEqual({ nameColor, lineColor, isBold });
});

test('lets phone numbers in brackets wrap at any digit, but not names', () => {
  const title = formatRecordTitle('Add\r\n【+8613】 to\n【Room 12】');
  expect(title).toBe('Add 【+\u200B8\u200B6\u200B1\u200B3】 to 【Room 12】');
});
