import type { OperateRecordRow } from '@orsel/cloud/api/responses/generalLock';
import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Feature } from '@orsel/devices/profiles/FeaturesProfile';
import { setLanguage } from '@orsel/i18n/strings';
import { disposeWarningRecord, type RaisedAlarm } from './alarmRecords';
import { disposeCaptureRecord } from './captureRecords';
import { disposeOperateRecord } from './operateRecords';
import type { KeyHolders } from './unlockRecords';

function card(...features: Feature[]): CardDeviceInfoModel {
  const model = new CardDeviceInfoModel({ extData: { firmwareVersion: '1.0.0' } });
  return Object.assign(model, { featuresProfile: features });
}

beforeAll(() => setLanguage('en'));
afterAll(() => setLanguage('zhCN'));

const commonFields = { id: 1, deviceId: 'id', time: 1700000000.9 };
const row = (type: number, data?: object): OperateRecordRow => ({
  ...commonFields,
  type,
  data: data && JSON.stringify(data),
});

const leo = { localUserId: 2, localUserName: 'Leo', userNickname: 'Leo T.' };
const veinLock = card({ Code: 'FingerVeinUnlock' });
const byRobin = { userNickname: 'Robin', handlerType: 0, result: 0 };
const themeRow = (optType: number, result: number) =>
  row(16, { ...byRobin, optType, result, targetUserName: 'Leo', targetThemeName: 'Sea' });

// Columns: title, name, icon type, record, and the lock if its features change the text.
test.each<[string, string, number | undefined, OperateRecordRow, CardDeviceInfoModel?]>([
  ['Fingerprint unlock', 'Leo', 102, row(0, { keyType: 4, optType: 0, ...leo })],
  ['Vein threat unlock', 'Leo', 114, row(0, { keyType: 4, optType: 14, ...leo }), veinLock],
  ['Temporary password unlock', 'Visitor', 104, row(0, { keyType: 5, localUserId: 255 })],
  ['Unlock the door with APP', 'Leo T.', 101, row(0, { keyType: 1, userNickname: 'Leo T.' })],
  ['Opened', '', 118, row(0, { keyType: 14, optType: 0, ...leo })],
  ['The door is locked', '', 109, row(1)],
  [
    'Remote unlock failed(Incorrect Password)',
    'Leo',
    201,
    row(3, { reason: 0, optUserName: 'Leo' }),
  ],
  ['Cancel remote unlock', 'Lock', 202, row(4, {})],
  [
    'Disable key【Card】 of user【Leo】 Success',
    'Robin',
    205,
    row(7, { ...byRobin, tgtOwnerName: 'Leo', targetName: 'Card' }),
  ],
  [
    'Remote add phone【+86 138】 Failure(Incorrect Password)',
    'Lock',
    207,
    row(9, { ...byRobin, handlerType: 1, targetName: '+86 138', result: 446 }),
  ],
  [
    'Close Remote Settings Remote monitoring Success',
    'Robin',
    212,
    row(14, { initiatorType: 1, uidNickname: 'Robin', setVal: '0', result: 0 }),
  ],
  ['Remote monitoring Failure', 'Robin', 213, row(15, { ...byRobin, result: 1 })],
  ['Successfully set theme【Sea】for user【Leo】', 'Robin', 502, themeRow(2, 0)],
  ['Change theme【Sea】for user【Leo】', 'Robin', 502, themeRow(2, 102)],
  ['Failed to create theme【Sea】', 'Robin', 505, themeRow(5, 1)],
  ['Issue Theme【Sea】Timeout', 'Robin', 503, themeRow(3, 103)],
  ['Admin lock mode on', 'Lock', 600, row(17, { type: 'm_lock', val: 1, submitType: 0 })],
  [
    'Disable Care Mode',
    'Robin',
    undefined,
    row(17, { ...byRobin, type: 'm_care', val: 0, submitType: 1 }),
  ],
  [
    'Delete Vein under Leo',
    'Lock',
    701,
    row(18, { optType: 3, userName: 'Leo', keyType: 0 }),
    veinLock,
  ],
  [
    'Add Password under Leo',
    'Lock',
    105,
    row(18, { optType: 2, userName: 'Leo', keyType: 1 }),
    veinLock,
  ],
  [
    // Begins with a space, because the placeholder for the user's name stays empty.
    ' Successfully deleted the voice message for user 【Leo】',
    'Robin',
    802,
    row(19, { ...byRobin, optType: 1, targetUserName: 'Leo' }),
  ],
  ['Disable Passage Mode', 'Robin', 215, row(22, { ...byRobin, optType: 0 })],
])('shows "%s" by "%s"', (title, name, iconType, record, lock = card()) => {
  const [described] = disposeOperateRecord([record], lock);
  expect(described).toMatchObject({ title, name, recordType: 1, time: 1700000000 });
  expect(described?.iconType).toBe(iconType);
});

const alarm = (alarmType: number | string, subtype?: number | string | null): RaisedAlarm => ({
  alarmType,
  subtype,
  triggerTime: 5,
  alarmUrl: 'a.jpg',
});

// Columns: text, icon type, alarm, and the lock if its features change the text.
test.each<[string | undefined, number | undefined, RaisedAlarm, CardDeviceInfoModel?]>([
  ['Password Unlock Attempt Frozen', 401, alarm('2')],
  ['Freeze Alarm', 404, alarm(2), card({ Code: 'UnifiedFreezeAlarm' })],
  ['Vein threat unlock alarm', 413, alarm(9), veinLock],
  ['Low battery', 405, alarm(7, '1')],
  [
    'Spare battery running low, please replace soon',
    415,
    alarm(7, '1'),
    card({ Code: 'BackupBattery' }),
  ],
  ['Door is not closed', 407, alarm(10)],
  ['Illegal Mech. unlock', 419, alarm(13, 1)],
  ['', undefined, alarm(13, null)],
  [undefined, undefined, alarm(99)],
])('describes an alarm as "%s"', (name, iconType, raised, lock = card()) => {
  const [described] = disposeWarningRecord([raised], lock);
  expect([described?.name, described?.iconType]).toEqual([name, iconType]);
  if (described) {
    expect(described).toMatchObject({ title: '', time: 5, imageUrl: 'a.jpg' });
    expect(described.alarmType).toBe(Number(raised.alarmType));
  }
});

describe('BJ6 locks', () => {
  const bj6Lock = card(
    { Code: 'BJ6Solution', AuthTypeList: [{ authType: 1, name: '房卡', name_en: 'Room card' }] },
    { Code: 'DeviceDynamic', ShowPicOperationRecordType: [24] },
  );
  const users = [{ id: 2, userName: 'Leo' } as KeyHolders['users'][number]];
  // The room card C7 is being assigned to Leo.
  const pending = [{ optType: 9, toUid: 1, toLocalUid: 2, status: 0, masterUid: 'C7' }];
  // `identityId`: the lock user to whom the key is assigned. Null or 254 if there is none.
  const unlock = (fields: object) => row(0, { keyType: 8, optType: 0, authType: 1, ...fields });

  test.each([
    [
      unlock({ masterUid: 'C7', identityId: null }),
      { name: 'Room card C7', authKeyInfo: { isBinding: true } },
    ],
    [unlock({ masterUid: 'C8', identityId: 254 }), { authKeyInfo: { isBinding: false } }],
    [unlock({ masterUid: 'C8', identityId: '2' }), { title: 'Room card unlock', name: 'Leo' }],
    [
      { ...row(24, { authType: 1, masterUid: 'C8', userName: 'Leo' }), imageUrl: 'a.jpg' },
      { title: 'Add Authorization (Room card C8) to User 【Leo】', imageUrl: 'a.jpg' },
    ],
  ])('describes the record of a building key (%#)', (record, described) => {
    expect(disposeOperateRecord([record], bj6Lock, { users, pending })).toMatchObject([described]);
  });
});

test('omits damaged and unknown rows, and gives identical events different hashes', () => {
  const opened = row(0, { keyType: 4, optType: 0, ...leo });
  const rows = [opened, { ...opened, id: 2 }, row(99), { ...row(1), data: '{"a' }];
  const described = disposeOperateRecord(rows, card());
  expect(described.map(({ id }) => id)).toEqual([1, 2]);
  expect(new Set(described.map(({ md5Value }) => md5Value)).size).toBe(2);
  expect(
    disposeCaptureRecord([
      { ...commonFields, type: 2 },
      { ...commonFields, type: 9 },
    ]),
  ).toMatchObject([{ name: 'Family Call', type: 2, iconType: 300 }]);
});
