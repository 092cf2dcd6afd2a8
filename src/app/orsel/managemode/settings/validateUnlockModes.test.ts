import { validateUnlockModes } from './validateUnlockModes';

const ways = { openUserPwd: true, fingerEnable: true, cardEnable: true, phoneEnable: false };
const nobody = { openUserPwd: false, fingerEnable: false, cardEnable: false, phoneEnable: false };
const none = { forbidden: false, pwdEnable: false, fingerCount: 0, cardCount: 0, phoneCount: 0 };

test.each<[string, object, object[], boolean]>([
  ['the last way in', nobody, [], false],
  [
    'the last one with which anybody opens',
    { ...ways, fingerEnable: false },
    [{ fingerCount: 1 }],
    false,
  ],
  [
    'one, when the only other key is suspended',
    { ...ways, fingerEnable: false },
    [{ fingerCount: 1 }, { pwdEnable: true, forbidden: true }],
    false,
  ],
  ['one of two', { ...ways, fingerEnable: false }, [{ fingerCount: 1, cardCount: 1 }], true],
  ['one that nobody uses', { ...ways, openUserPwd: false }, [{ fingerCount: 1 }], true],
  ['any of a lock without keys', { ...ways, cardEnable: false }, [{}], true],
])('%s can be switched off or not', (_, wanted, users, isFine) => {
  const keys = users.map((user) => ({ ...none, ...user }));
  expect(validateUnlockModes(ways, { ...ways, ...wanted }, keys) === undefined).toBe(isFine);
});
