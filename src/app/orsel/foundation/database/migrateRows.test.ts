import { CardDeviceInfoHelper } from './CardDeviceInfoHelper';
import { LockHomeDetailHelper } from './LockHomeDetailHelper';
import { LockInfoHelper } from './LockInfoHelper';
import { migrateRows } from './migrateRows';
import { TempPwdHelper } from './TempPwdHelper';

test.each([
  [
    'numbers of a temporary password become texts',
    TempPwdHelper.Schema,
    { id: 'a', counter: 28401234, extend: 0, inputPwd: 0, createTime: 1700000000000 },
    { id: 'a', counter: '28401234', extend: '0', inputPwd: 1, createTime: 1700000000000 },
  ],
  [
    'a required field that is new is empty, not missing',
    TempPwdHelper.Schema,
    { id: 'a' },
    { counter: '', timeLimit: '', tempPwdType: 0 },
  ],
  [
    'a lock keeps its kind of key',
    LockInfoHelper.Schema,
    { id: 0, lockSn: '0A1B', connectType: 1, D1Lock: 1 },
    { lockSn: '0A1B', connectType: 1, D1Lock: 0 },
  ],
  [
    'a lock without a kind of key gets the first',
    LockInfoHelper.Schema,
    { id: 0, lockSn: '0A1B', connectType: null },
    { connectType: 0 },
  ],
  [
    'the user of the last unlock becomes a text',
    LockHomeDetailHelper.Schema,
    { lockSn: '0A1B', lastUnlockRecord_userId: 42 },
    { lastUnlockRecord_userId: '42' },
  ],
  [
    'no user stays none',
    LockHomeDetailHelper.Schema,
    { lockSn: '0A1B', lastUnlockRecord_userId: 0 },
    { lastUnlockRecord_userId: null },
  ],
  [
    'the state of a card moves to its new field',
    CardDeviceInfoHelper.Schema,
    { sn: '0A1B', extData: '{"online":1}', deviceProfileUrl: 'https://media.quillmarsh.test/j2' },
    { sn: '0A1B', extDataString: '{"online":1}', deviceProfileUrl: '' },
  ],
])('%s', (_, schema, old, expected) => {
  expect(migrateRows(schema, [old], 26)[0]).toMatchObject(expected);
});
