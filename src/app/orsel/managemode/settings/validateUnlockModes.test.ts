import { validateUnlockModes } from './validateUnlockModes';

const currentModes = {
  openUserPwd: true,
  fingerEnable: true,
  cardEnable: true,
  phoneEnable: false,
};
const allOff = { openUserPwd: false, fingerEnable: false, cardEnable: false, phoneEnable: false };
const noKeys = { forbidden: false, pwdEnable: false, fingerCount: 0, cardCount: 0, phoneCount: 0 };

test.each<[string, object, object[], boolean]>([
  ['rejects turning off the last mode', allOff, [], false],
  [
    'rejects turning off the last mode that a user has a key for',
    { ...currentModes, fingerEnable: false },
    [{ fingerCount: 1 }],
    false,
  ],
  [
    'rejects turning off a mode if all users with other keys are suspended',
    { ...currentModes, fingerEnable: false },
    [{ fingerCount: 1 }, { pwdEnable: true, forbidden: true }],
    false,
  ],
  [
    'allows turning off a mode if the user has another key',
    { ...currentModes, fingerEnable: false },
    [{ fingerCount: 1, cardCount: 1 }],
    true,
  ],
  [
    'allows turning off a mode that no user needs',
    { ...currentModes, openUserPwd: false },
    [{ fingerCount: 1 }],
    true,
  ],
  [
    'allows turning off any mode if no user has a key',
    { ...currentModes, cardEnable: false },
    [{}],
    true,
  ],
])('%s', (_, newModes, users, isAllowed) => {
  const userRecords = users.map((user) => ({ ...noKeys, ...user }));
  expect(
    validateUnlockModes(currentModes, { ...currentModes, ...newModes }, userRecords) === undefined,
  ).toBe(isAllowed);
});
