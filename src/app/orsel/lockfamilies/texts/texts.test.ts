import * as d1 from './d1Records';
import { isSimplePassword } from './isSimplePassword';
import { getLMDisplayUnlockItem } from './lockLog';
import { getTolvinDisplayUnlockType } from './unlockRecords';

test.each([
  [0, 0, 1, false, '蓝牙钥匙开锁'],
  [1, 0, 1, false, '手机蓝牙开锁'],
  [2, 1, 1, false, '手机远程开锁'],
  [100, 0, 1, false, '手机蓝牙开锁'],
  [5, 0, '255', false, '临时密码开锁'],
  [5, 0, 2, false, '密码开锁'],
  [7, 0, 1, true, '穿戴设备开锁'],
  [7, 0, 1, false, '标准 IC 卡开锁'],
  [11, 0, 1, false, '开锁'],
])(
  'key type %i, operation %i, user %s, wearables %s: shows %s',
  (keyType, operation, user, supportWearKey, title) => {
    expect(getTolvinDisplayUnlockType(keyType, operation, user, { supportWearKey })).toBe(title);
  },
);

test.each([
  [2, 255, '', false, '临时密码开锁'],
  [2, 1, '', false, '密码开锁'],
  [3, 1, '', true, '穿戴设备开锁'],
  [3, 1, '', false, '标准 IC 卡开锁'],
  [50, 1, '9A0000000000F011', false, '添加华为智卡'],
  [51, 1, '9A00000000000021', false, '删除标准 IC 卡'],
  [51, 1, '9A00000000000021', true, '删除穿戴设备'],
  [52, 1, '9A0000000000F001', false, '启用门卡'],
  [53, 1, '9A00000000003571', false, '禁用国密 V 卡'],
  [63, 1, '', false, '禁用手机'],
  [99, 1, '', false, '开锁'],
])('log event %i, user %i, key "%s", wearables %s: shows %s', (id, userId, keyId, wear, title) => {
  expect(getLMDisplayUnlockItem({ unlockEventID: id, userId, keyId }, wear).title).toBe(title);
});

test('accepts numbers and strings in D1 records', () => {
  expect(d1.getD1DisplayUnlockType('5').title).toBe('远程开锁');
  expect(d1.getD1DisplayUnlockType(77).title).toBe('开锁');
  const alarm = (importanceLevel: number | string, alarmType: number | string) =>
    d1.getDisplayWarningType({ importanceLevel, alarmType }).title;
  expect([alarm('1', '0'), alarm(1, 7), alarm(3, 8), alarm(3, 1), alarm(2, 0)]).toEqual([
    '智能锁被撬',
    '智能锁已冻结',
    '电量低',
    '',
    '',
  ]);
});

test.each([
  ['detects identical digits', '777777', true],
  ['detects ascending digits', '456789', true],
  ['detects descending digits', '543210', true],
  ['detects a repeated half', '274274', true],
  ['detects a line on the keypad', '147369', true],
  ['accepts other digits', '274275', false],
  ['accepts other digits', '135790', false],
])('%s: %s', (_, password, isSimple) => {
  expect(isSimplePassword(password)).toBe(isSimple);
});
