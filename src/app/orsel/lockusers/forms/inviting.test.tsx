/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { withPendingName } from '@orsel/framework/lock/lockUserView';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { hashPassword } from '@simulator/devices/general/People';
import { decodeName } from '@simulator/devices/lock/fields';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { GeneralLockAddLockUserPage } from './GeneralLockAddLockUserPage';
import { GeneralLockUserPasswordPage } from './GeneralLockUserPasswordPage';
import { GeneralLockUserPhoneNumberPage } from './GeneralLockUserPhoneNumberPage';
import { passwordChange, validatePasswords } from './passwordChanges';

const simulated = simulatedWorld();
const addUserTexts = 'generalLockAddLockUserPage' as const;

afterEach(() => jest.useRealTimers());

async function setUpLock() {
  const { generalLock, account, user } = createLockOwner(simulated.world);
  return { generalLock, account, lockInfo: await signInAndLoadCard(user, generalLock.deviceId) };
}

async function typeDigits(press: (name: string) => Promise<void>, digits: string) {
  for (const digit of digits) {
    await press(digit);
  }
}

test('invites a user to a General lock, which adds the user at its next sync', async () => {
  const { generalLock, lockInfo } = await setUpLock();
  // `optType` 0: an invited user.
  const ann = { optType: 0, toNickname: 'Ann', phoneNumber: '13800000009' };
  const users = await unwrap(tolvinLocks().getUserList(lockInfo));
  const userList = [
    { ...ann, toUid: 0, toLocalUid: '', status: 0 },
    ...users.map((user) => withPendingName(user, 'Lena')),
  ];
  const { press, typeText, waitForText, expectNavigation } = openScreen(
    GeneralLockAddLockUserPage,
    {
      lockInfo,
      userList,
    },
  );
  const numberField = strings(`${addUserTexts}.phoneNumberTip`);
  const nameField = strings(`${addUserTexts}.userNameTip`);
  const add = () => press(strings(`${addUserTexts}.addUserButtonTitle`));
  const ok = () => press(strings('common.confirmTxt'));

  await typeText('+86 138', numberField);
  await add();
  await waitForText(strings(`${addUserTexts}.phoneNumberError`));
  await typeText(' 13800000009 ', numberField);
  await typeText('Renée', nameField);
  await add();
  await waitForText(strings(`${addUserTexts}.userNameFormatError`));
  await typeText('Ann', nameField);
  await add();
  await waitForText(strings(`${addUserTexts}.userAddedTitle`));
  await ok();
  await typeText('13800000002', numberField);
  for (const takenName of ['Ann', 'Robin', 'Lena']) {
    await typeText(takenName, nameField);
    await add();
    await waitForText(strings(`${addUserTexts}.userExistTitle`));
    await ok();
  }
  // Phones add a space after suggested names.
  await typeText('Jennifer ', nameField);

  await add();
  await typeDigits(press, '246');
  // The keypad announces the number of typed digits.
  screen.getByRole('img', { name: '3' });
  await typeDigits(press, '810');
  await waitForText(strings(`${addUserTexts}.userAddingTitle`));
  await expectNavigation('goBack');
  expect(generalLock.tasks.map(({ pendingUserChange }) => pendingUserChange)).toMatchObject([
    { optType: 0, toNickname: 'Jennifer', phoneNumber: '13800000002', countryCode: '86' },
  ]);

  generalLock.synchronise();
  expect(generalLock.lock.users.map((user) => decodeName(user.name))).toContain('Jennifer');
});

// After a valid phone number, the app prompts for the lock password (请输入门锁用户密码).
test.each([
  ['accepts the 32nd phone number', 31, '请输入门锁用户密码'],
  ['rejects the 33rd phone number', 32, strings(`${addUserTexts}.userAddLimitTitle`)],
])('%s', async (_, count, message) => {
  const { lockInfo } = await setUpLock();
  const userList = Array.from({ length: count }, (_none, index) => ({
    optType: 0,
    toNickname: `Ann ${index}`,
    phoneNumber: `138000001${index + 10}`,
    toUid: 0,
    toLocalUid: '',
    status: 0,
  }));
  const { press, typeText, waitForText } = openScreen(GeneralLockAddLockUserPage, {
    lockInfo,
    userList,
  });
  await typeText('13800000002', strings(`${addUserTexts}.phoneNumberTip`));
  await typeText('Annie', strings(`${addUserTexts}.userNameTip`));
  await press(strings(`${addUserTexts}.addUserButtonTitle`));
  await waitForText(message);
});

test('adds and deletes the phone number of a lock user', async () => {
  const { generalLock, account, lockInfo } = await setUpLock();
  const { people } = generalLock;
  const { id } = people.addUser('Grandma');
  const userRow = () => {
    const row = {
      ...people.getUserListFields(people.requireUser(id), account),
      id,
      userName: 'Grandma',
    };
    return { ...row, displayName: '', portrait: '', role: 0, status: 0, operatorId: 0 };
  };
  const open = (hasPhoneNumber: boolean) => {
    const userInfo = { ...userRow(), operatingStatus: 0 };
    return openScreen(GeneralLockUserPhoneNumberPage, {
      enable: hasPhoneNumber,
      lockInfo,
      userInfo,
    });
  };

  const form = open(false);
  await form.typeText('13800000002');
  await form.press(strings('common.confirmTxt'));
  await typeDigits(form.press, '246810');
  await form.expectNavigation('goBack');
  form.unmount();
  generalLock.synchronise();
  expect(userRow()).toMatchObject({ phoneNumber: '13800000002', countryCode: '86' });

  const details = open(true);
  await details.waitForText('+86-13800000002');
  const remove = async () => {
    await details.press(strings('generalLockUserPhoneNumberPage.deletePhoneNumberButtonTitle'));
    await details.press(strings('common.confirmTxt'));
  };
  // This model needs keep-alive to delete a phone number. `r_video` 0 turns keep-alive off.
  generalLock.params.lock = { r_video: 0 };
  await remove();
  await details.waitForText(strings('common.remoteManageNoKeepAlivePopContent'));
  await details.press(strings('common.confirmTxt'));
  generalLock.params.lock = { r_video: 1 };
  await remove();
  await typeDigits(details.press, '246810');
  await details.waitForText(strings('lockUserDetailPage.deleteUserWaitingTitle'));
  await details.expectNavigation('goBack');
  details.unmount();
  generalLock.synchronise();
  expect(userRow()).toMatchObject({ phoneNumber: '' });
});

test('changes the password on a General lock, and rejects a second change until the lock has synced', async () => {
  const { generalLock, account, lockInfo } = await setUpLock();
  // 4 changes the password.
  const operation = 4;
  const { press, typeText, waitForText, navigationCalls } = openScreen(
    GeneralLockUserPasswordPage,
    {
      operation,
      lockInfo,
    },
  );
  const tip = (text: 'oldPasswordTip' | 'newPasswordTip' | 'confirmPasswordTip') =>
    strings(`generalLockUserPasswordPage.${text}`);
  const changeButton = strings('generalLockUserPasswordPage.headerTitle2');
  await typeText('246810', tip('oldPasswordTip'));
  await typeText('975310', tip('newPasswordTip'));
  await typeText('975310', tip('confirmPasswordTip'));
  const { ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED: code } = errorCodes;
  faults(simulated.world).set('GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD', { code, times: 1 });
  await press(changeButton);
  await waitForText(strings('errorMessage.optError'));
  await press(changeButton);
  await waitForText(strings('generalLockUserPasswordPage.passwordModifyingTitle'));
  await press(changeButton);
  // This text says that the lock has pending tasks.
  await waitForText(strings(`${addUserTexts}.userAddingFailedTitle`));
  expect(navigationCalls).toEqual([['goBack']]);
  await press(strings('common.confirmTxt'));
  expect(navigationCalls).toHaveLength(2);

  generalLock.synchronise();
  const { user } = generalLock.people.findOrAddPhone(account);
  expect(generalLock.people.getPasswordHash(user)).toBe(hashPassword('975310'));
});

test('reports the result of each password change after the loading indicator was dismissed', async () => {
  freezeTime();
  const { generalLock, account, lockInfo } = await fastForward(setUpLock());
  const changeCall = 'GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD';
  // The loading indicator can be dismissed after three seconds, but the app repeats a request after two. So
  // two requests are delayed, each by less than two seconds.
  for (const call of ['GET_LOCK_CERT', 'GENERAL_LOCK_GET_DEVICE_MOC'] as const) {
    faults(simulated.world).set(call, { delay: 1900, times: 1 });
  }
  const { press, typeText, waitForText } = openScreen(GeneralLockUserPasswordPage, {
    // 4 changes the password.
    operation: 4,
    lockInfo,
  });
  const change = async (next: string) => {
    await typeText('246810', strings(`${passwordTexts}.oldPasswordTip`));
    await typeText(next, strings(`${passwordTexts}.newPasswordTip`));
    await typeText(next, strings(`${passwordTexts}.confirmPasswordTip`));
    await press(strings(`${passwordTexts}.headerTitle2`));
  };
  await fastForward(change('719204'));
  await fastForward(press(strings('common.dontWaitTxt')));
  await fastForward(change('385061'));
  const message = strings(`${passwordTexts}.passwordModifyingTitle`);
  await fastForward(waitForText(strings('done.earlier', { end: message })));
  // The cloud rejects the second change, because the lock hasn't fetched the first one.
  await fastForward(waitForText(strings(`${addUserTexts}.userAddingFailedTitle`)));
  const sent = simulated.world.events.all('call').filter(({ title }) => title === changeCall);
  expect(sent).toHaveLength(2);
  generalLock.synchronise();
  const { user } = generalLock.people.findOrAddPhone(account);
  expect(generalLock.people.getPasswordHash(user)).toBe(hashPassword('719204'));
});

const passwordTexts = 'generalLockUserPasswordPage' as const;

// Operations: 3 sets a password, 4 changes it, 5 deletes it. Passwords: current, new, and new again.
test.each([
  [3, ['', '975310', '975310'], undefined],
  [3, ['', '97531', '97531'], `${passwordTexts}.passwordError`],
  [3, ['', '975310', '975311'], `${passwordTexts}.passwordNotMatchTip`],
  [3, ['', '123456', '123456'], `${passwordTexts}.passwordTooSimpleTip`],
  [4, ['246810', '246810', '975310'], `${passwordTexts}.passwordSameTip`],
  [4, ['246810', '975310', '975311'], `${passwordTexts}.newPasswordNotMatchTip`],
  [5, ['111111', '', ''], undefined],
  [5, ['1111a1', '', ''], `${passwordTexts}.passwordError`],
] as const)(
  'validating operation %i with the passwords %j returns %s',
  (operation, typed, errorKey) => {
    const [current, next, again] = typed;
    expect(validatePasswords(passwordChange(operation), { current, next, again })).toBe(errorKey);
  },
);
