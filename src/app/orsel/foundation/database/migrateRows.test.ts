import { CardDeviceInfoHelper } from './CardDeviceInfoHelper';
import { LockHomeDetailHelper } from './LockHomeDetailHelper';
import { LockInfoHelper } from './LockInfoHelper';
import { migrateRows } from './migrateRows';
import { TempPwdHelper } from './TempPwdHelper';

test.each([
  [
    'converts the numbers of a temporary password to strings, and sets inputPwd',
    TempPwdHelper.Schema,
    { id: 'a', counter: 28401234, extend: 0, inputPwd: 0, createTime: 1700000000000 },
    { id: 'a', counter: '28401234', extend: '0', inputPwd: 1, createTime: 1700000000000 },
  ],
  [
    'fills new required fields with default values',
    TempPwdHelper.Schema,
    { id: 'a' },
    { counter: '', timeLimit: '', tempPwdType: 0 },
  ],
  [
    'keeps the connectType of a lock, but not D1Lock, which the cloud sends again',
    LockInfoHelper.Schema,
    { id: 0, lockSn: '0A1B', connectType: 1, D1Lock: 1 },
    { lockSn: '0A1B', connectType: 1, D1Lock: 0 },
  ],
  [
    'sets a missing connectType to 0',
    LockInfoHelper.Schema,
    { id: 0, lockSn: '0A1B', connectType: null },
    { connectType: 0 },
  ],
  [
    'converts the user ID of the last unlock to a string',
    LockHomeDetailHelper.Schema,
    { lockSn: '0A1B', lastUnlockRecord_userId: 42 },
    { lastUnlockRecord_userId: '42' },
  ],
  [
    'converts the user ID 0 to null',
    LockHomeDetailHelper.Schema,
    { lockSn: '0A1B', lastUnlockRecord_userId: 0 },
    { lastUnlockRecord_userId: null },
  ],
  [
    'renames extData to extDataString, and clears deviceProfileUrl, which the cloud sends again',
    CardDeviceInfoHelper.Schema,
    { sn: '0A1B', extData: '{"online":1}', deviceProfileUrl: 'https://media.quillmarsh.test/j2' },
    { sn: '0A1B', extDataString: '{"online":1}', deviceProfileUrl: '' },
  ],
])('%s', (_, schema, old, expected) => {
  // Schema version 26 is the last one with the old fields.
  expect(migrateRows(schema, [old], 26)[0]).toMatchObject(expected);
});
