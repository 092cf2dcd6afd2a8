/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { EventType } from '@orsel/foundation/constants/EventType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { themes } from '@orsel/foundation/constants/themes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { toasts } from '@orsel/framework/hud/toasts';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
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
const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: operations, GENERAL_LOCK_MOP: commandCodes } =
  remoteOperations;

test.each<[task: Partial<PendingUserChange>, isPhoneTask: boolean, isPasswordTask: boolean]>([
  [{ optType: operations.AddPhoneNumberToOriginalUser, toLocalUid: '2' }, true, false],
  [{ optType: operations.AddPhoneNumberToOriginalUser, toLocalUid: 3, toUid: 7 }, false, false],
  [{ optType: operations.DeletePhoneNumberFromOriginalUser, toUid: '7' }, true, false],
  [{ optType: operations.ChangePasswordFromOriginalUser, toUid: 7 }, false, true],
  [{ optType: operations.DeletePasswordFromOriginalUser, toUid: 8 }, false, false],
  [{ optType: operations.AddNewUser, toUid: 7 }, false, false],
])(
  'for user 2 (account 7), the task %j changes the phone number: %p, the password: %p',
  (task, isPhoneTask, isPasswordTask) => {
    const tasks = [{ toUid: 0, toLocalUid: '', status: 0, optType: 0, ...task }];
    const user = { id: 2, userId: 7 };
    expect([!!findPhoneTask(tasks, user), !!findPasswordTask(tasks, user)]).toEqual([
      isPhoneTask,
      isPasswordTask,
    ]);
  },
);

/**
 * Opens the details of a lock user. The lock is offline, and a new password for user 1, the administrator, is
 * pending.
 */
async function openUser(idOnLock: number, model?: string) {
  const { generalLock, account, user } = createLockOwner(simulated.world, model);
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  const authority = {
    by: generalLock.people.findOrAddPhone(account),
    passwordHash: hashPassword('246810'),
  };
  generalLock.queueTask(
    changePassword(
      generalLock,
      commandCodes.RemoteChangePassword,
      authority,
      hashPassword('975310'),
    ),
  );
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  const userInfo = users.find(({ id }) => id === idOnLock);
  if (!userInfo) {
    throw new Error('The lock has no such user');
  }
  return { generalLock, ...openScreen(UserDetailPage, { userInfo, lockInfo }) };
}

const refresh = () => AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
const passwordRow = new RegExp(`^${strings('lockUserDetailPage.passwordTitle')}`);
const voiceMessageRow = new RegExp(
  `${strings('lockUserDetailPage.voiceMsgTitle')}.*${strings('lockUserDetailPage.voiceMsgStatusNotTitle')}`,
);
const phoneRow = new RegExp(`^${strings('lockUserDetailPage.phoneTitle')}`);

test('rejects further changes while one is pending, and all changes while the lock is offline', async () => {
  const { generalLock, press, waitForText, navigationCalls } = await openUser(1);
  await waitForText(strings('lockUserDetailPage.modifyUserWaitingTitle'));
  await press(passwordRow);
  await press(strings('common.confirmTxt'));
  await press(phoneRow);
  await waitForText(strings('lockUserDetailPage.modifyUserWaitingContent2'));

  generalLock.synchronise();
  refresh();
  await waitForElementToBeRemoved(() =>
    screen.queryByText(strings('lockUserDetailPage.modifyUserWaitingTitle')),
  );
  const change = async () => {
    await press(passwordRow);
    await press(strings('lockUserDetailPage.modifyPasswordTitle'));
  };
  await change();
  await waitForText(strings('common.keepAliveNotOnlinePopContent'));
  await press(strings('common.confirmTxt'));
  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  await change();
  await waitFor(() => expect(navigationCalls.at(-1)?.[1]).toBe('generalLockUserPasswordPage'));
});

test("keeps the administrator's password on locks that require one", async () => {
  const { generalLock, press, waitForText } = await openUser(1, 'W7');
  generalLock.synchronise();
  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  refresh();
  await press(
    new RegExp(`${passwordRow.source}.*${strings('lockUserDetailPage.passwordSetTitle')}`),
  );
  await press(strings('lockUserDetailPage.deletePasswordTitle'));
  await waitForText(strings('lockUserDetailPage.adminDeletePasswordTitle'));
});

test('returns to the home screen when the user loses access to the lock', async () => {
  const { generalLock, waitForText, expectNavigation } = await openUser(1);
  await waitForText(strings('lockUserDetailPage.modifyUserWaitingTitle'));
  simulated.world.account('13800000001').removeDevice(generalLock.lock.serial);
  refresh();
  await waitForText(strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  await expectNavigation('reset', ['mainPage']);
});

test("rejects a change of another user's password, and closes when that user is deleted", async () => {
  const cloudFaults = faults(simulated.world);
  cloudFaults.set('GET_USER_VOICE_MSG_INFO', { status: 500, times: 1 });
  const { generalLock, press, waitForText, expectNavigation } = await openUser(2);
  await waitUntil(() => !cloudFaults.get('GET_USER_VOICE_MSG_INFO'));
  await waitForText(strings('lockUserDetailPage.passwordTitle'));
  // The screen doesn't report that the voice message failed to load.
  expect(toasts.current?.text).not.toBe(strings('errorMessage.serverApiError'));
  refresh();
  await screen.findByRole('button', { name: voiceMessageRow });
  await press(passwordRow);
  await waitForText(strings('lockUserDetailPage.modifyUserWaitingContent1'));
  generalLock.lock.users = generalLock.lock.users.filter(({ id }) => id !== 2);
  refresh();
  await waitForText(strings('lockUserDetailPage.userWasDeletedTitle'));
  await press(strings('common.confirmTxt'));
  await expectNavigation('goBack');
});

test("shows that a voice message hasn't reached the lock", async () => {
  const { generalLock, waitForText } = await openUser(2);
  const { SET_TIMEOUT: status } = themes.VoiceMessageStatus;
  generalLock.voiceMessages.set(generalLock.people.requireUser(2), { status, extData: '{}' });
  refresh();
  await waitForText(strings('lockUserDetailPage.voiceMsgStatusFailedTitle'));
});
