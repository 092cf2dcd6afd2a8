/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { applyAccessChanges, queueAccessChange } from '@simulator/cloud/locks/accessChanges';
import { simulatedWorld } from '@simulator/testing';
import { EditLockUserInfoPage } from './EditLockUserInfoPage';

const simulated = simulatedWorld();
const pauseButton = strings('editLockUserInfoPage.pauseUsingTitle');
const cancelPauseButton = strings('editLockUserInfoPage.cancelPauseUsingTitle');
const pausingLabel = strings('lockUserListPage.pauseUsingWaitingTitle');
const pausedLabel = strings('lockUserListPage.pauseUsingTitle');
const confirmButton = strings('common.confirmTxt');

/** The model Z6R is a Tolvin lock, Z3R a General lock. */
async function setUpLock(model: string) {
  const { generalLock: simulatedLock, user } = createLockOwner(simulated.world, model);
  const lockInfo = await signInAndLoadCard(user, simulatedLock.deviceId);
  const mei = simulatedLock.people.requireUser(2);
  const open = async () => {
    const users = await unwrap(tolvinLocks().getUserList(lockInfo));
    const [userInfo] = users.filter(({ id }) => id === mei.id);
    if (!userInfo) {
      throw new Error('The lock has lost a user');
    }
    return openScreen(EditLockUserInfoPage, { userInfo, lockInfo });
  };
  return { simulatedLock, mei, lockInfo, open };
}

type Press = (name: string) => Promise<void>;

async function requestPause(press: Press, password: string) {
  await press(pauseButton);
  await press(confirmButton);
  for (const digit of password) {
    await press(digit);
  }
}

const sendPush = (deviceId: string) =>
  AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
    type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
    deviceId,
  });

test('shows a suspension as pending until the lock applies it, and ignores push messages about other locks', async () => {
  const { simulatedLock, lockInfo, open } = await setUpLock('Z6R');
  const { press, waitForText } = await open();
  await requestPause(press, '000000');
  await waitForText('门锁管理密码错误');
  await requestPause(press, '135790');
  await waitForText(pausingLabel);

  const getUserList = jest.spyOn(tolvinLocks(), 'getUserList');
  applyAccessChanges(simulatedLock.lock);
  sendPush('another');
  expect(getUserList).not.toHaveBeenCalled();
  sendPush(lockInfo.deviceId);
  await waitForText(pausedLabel);
});

test('only lets the user who requested a suspension cancel it', async () => {
  const { simulatedLock, mei, open } = await setUpLock('Z6R');
  // 4711: the ID of another user.
  queueAccessChange(simulatedLock.lock, { subject: mei, enable: false, operatorId: 4711 });
  const { press, waitForText } = await open();
  await press(cancelPauseButton);
  // Confirms the popup.
  await press(strings('editLockUserInfoPage.cancelPauseButtonTitle'));
  await waitForText(strings('editLockUserInfoPage.operationFailedContent'));
  const calls = simulated.world.events.all('call').map(({ title }) => title);
  expect(calls).not.toContain('UNDO_REMOTE_LOCK_USER_HANDLE');
});

test('asks the user to set a lock password before suspending a user of a General lock', async () => {
  const { simulatedLock, open } = await setUpLock('Z3R');
  simulatedLock.people.setPassword(simulatedLock.people.requireUser(1), undefined);
  const { press, waitForText } = await open();
  await press(pauseButton);
  await press(confirmButton);
  await waitForText(strings('common.remoteManageNoPwdPopContent'));
});
