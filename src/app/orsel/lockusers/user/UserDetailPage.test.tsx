/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import { EventType } from '@orsel/foundation/constants/EventType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { toasts } from '@orsel/framework/hud/toasts';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { hashPassword } from '@simulator/devices/general/People';
import { changePassword } from '@simulator/devices/general/tasks';
import { simulatedWorld } from '@simulator/testing';
import { screen, waitFor, waitForElementToBeRemoved } from '@testing-library/react';
import { UserDetailPage } from './UserDetailPage';
import { findPasswordTask, findPhoneTask } from './userTasks';

const simulated = simulatedWorld();
const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: kinds, GENERAL_LOCK_MOP: mop } = remoteOperations;

test.each<[task: Partial<PendingUserSetting>, ofPhone: boolean, ofPassword: boolean]>([
  [{ optType: kinds.AddPhoneNumberToOriginalUser, toLocalUid: '2' }, true, false],
  [{ optType: kinds.AddPhoneNumberToOriginalUser, toLocalUid: 3, toUid: 7 }, false, false],
  [{ optType: kinds.DeletePhoneNumberFromOriginalUser, toUid: '7' }, true, false],
  [{ optType: kinds.ChangePasswordFromOriginalUser, toUid: 7 }, false, true],
  [{ optType: kinds.DeletePasswordFromOriginalUser, toUid: 8 }, false, false],
  [{ optType: kinds.AddNewUser, toUid: 7 }, false, false],
])(
  'the task %j is about the phone of user 2 (account 7): %p, or the password: %p',
  (task, ofPhone, ofPassword) => {
    const tasks = [{ toUid: 0, toLocalUid: '', status: 0, optType: 0, ...task }];
    const user = { id: 2, userId: 7 };
    expect([!!findPhoneTask(tasks, user), !!findPasswordTask(tasks, user)]).toEqual([
      ofPhone,
      ofPassword,
    ]);
  },
);

/** On the screen of one of the lock's users. The lock sleeps. */
async function open(userId: number, model?: string) {
  const { generalLock, account, user } = createLockOwner(simulated.world, model);
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  const authority = { by: generalLock.people.getPhone(account), proof: hashPassword('246810') };
  generalLock.queueTask(
    changePassword(generalLock, mop.RemoteChangePassword, authority, hashPassword('975310')),
  );
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  const userInfo = users.find(({ id }) => id === userId);
  if (!userInfo) {
    throw new Error('The lock has no such user');
  }
  return { generalLock, ...openScreen(UserDetailPage, { userInfo, lockInfo }) };
}

const renew = () => AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
const password = new RegExp(`^${strings('lockUserDetailPage.passwordTitle')}`);
const voiceMessage = new RegExp(
  `${strings('lockUserDetailPage.voiceMsgTitle')}.*${strings('lockUserDetailPage.voiceMsgStatusNotTitle')}`,
);
const phone = new RegExp(`^${strings('lockUserDetailPage.phoneTitle')}`);

test('until the lock has changed a password there is no other change, and then only while it is awake', async () => {
  const { generalLock, press, shows, steps } = await open(1);
  await shows(strings('lockUserDetailPage.modifyUserWaitingTitle'));
  await press(password);
  await press(strings('common.confirmTxt'));
  await press(phone);
  await shows(strings('lockUserDetailPage.modifyUserWaitingContent2'));

  generalLock.synchronise();
  renew();
  await waitForElementToBeRemoved(() =>
    screen.queryByText(strings('lockUserDetailPage.modifyUserWaitingTitle')),
  );
  const change = async () => {
    await press(password);
    await press(strings('lockUserDetailPage.modifyPasswordTitle'));
  };
  await change();
  await shows(strings('common.keepAliveNotOnlinePopContent'));
  await press(strings('common.confirmTxt'));
  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  await change();
  await waitFor(() => expect(steps.at(-1)?.[1]).toBe('generalLockUserPasswordPage'));
});

test('some locks keep the password of their administrator', async () => {
  const { generalLock, press, shows } = await open(1, 'W7');
  generalLock.synchronise();
  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  renew();
  await press(new RegExp(`${password.source}.*${strings('lockUserDetailPage.passwordSetTitle')}`));
  await press(strings('lockUserDetailPage.deletePasswordTitle'));
  await shows(strings('lockUserDetailPage.adminDeletePasswordTitle'));
});

test('whoever has lost the lock meanwhile is led home', async () => {
  const { generalLock, shows, leads } = await open(1);
  await shows(strings('lockUserDetailPage.modifyUserWaitingTitle'));
  simulated.world.account('13800000001').removeDevice(generalLock.lock.serial);
  renew();
  await shows(strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  await leads('reset', ['mainPage']);
});

test('nobody changes the password of somebody else, and who is gone has no screen', async () => {
  const cloud = faults(simulated.world);
  cloud.set('GET_USER_VOICE_MSG_INFO', { status: 500, times: 1 });
  const { generalLock, press, shows, leads } = await open(2);
  await waitUntil(() => !cloud.get('GET_USER_VOICE_MSG_INFO'));
  await shows(strings('lockUserDetailPage.passwordTitle'));
  expect(toasts.current?.text).not.toBe(strings('errorMessage.serverApiError'));
  renew();
  await screen.findByRole('button', { name: voiceMessage });
  await press(password);
  await shows(strings('lockUserDetailPage.modifyUserWaitingContent1'));
  generalLock.lock.users = generalLock.lock.users.filter(({ id }) => id !== 2);
  renew();
  await shows(strings('lockUserDetailPage.userWasDeletedTitle'));
  await press(strings('common.confirmTxt'));
  await leads('goBack');
});
