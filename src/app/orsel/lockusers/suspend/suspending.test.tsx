/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { unwrap } from '@orsel/testing/unwrap';
import { applyAccessChanges, queueAccessChange } from '@simulator/cloud/locks/accessChanges';
import { simulatedWorld } from '@simulator/testing';
import { EditLockUserInfoPage } from './EditLockUserInfoPage';

const simulated = simulatedWorld();
const pause = strings('editLockUserInfoPage.pauseUsingTitle');
const cancelPause = strings('editLockUserInfoPage.cancelPauseUsingTitle');
const pausing = strings('lockUserListPage.pauseUsingWaitingTitle');
const paused = strings('lockUserListPage.pauseUsingTitle');
const confirm = strings('common.confirmTxt');

/** Robin looks at 小美, who uses the same lock. */
async function atHome(model: string) {
  const { generalLock, user } = createLockOwner(simulated.world, model);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const mei = generalLock.people.requireUser(2);
  const open = async () => {
    const users = await unwrap(tolvinLocks().getUserList(lockInfo));
    const [userInfo] = users.filter(({ id }) => id === mei.id);
    if (!userInfo) {
      throw new Error('The lock has lost a user');
    }
    return openScreen(EditLockUserInfoPage, { userInfo, lockInfo });
  };
  return { generalLock, mei, lockInfo, open };
}

type Press = (name: string) => Promise<void>;

async function orderPause(press: Press, password: string) {
  await press(pause);
  await press(confirm);
  for (const digit of password) {
    await press(digit);
  }
}

const hearFrom = (deviceId: string) =>
  AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
    type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
    deviceId,
  });

test('a pause is on its way until the lock has made it, whatever other locks tell', async () => {
  const { generalLock, lockInfo, open } = await atHome('Z6R');
  const { press, shows } = await open();
  await orderPause(press, '000000');
  await shows('门锁管理密码错误');
  await orderPause(press, '135790');
  await shows(pausing);

  const asked = jest.spyOn(tolvinLocks(), 'getUserList');
  applyAccessChanges(generalLock.lock);
  hearFrom('another');
  expect(asked).not.toHaveBeenCalled();
  hearFrom(lockInfo.deviceId);
  await shows(paused);
});

test('what somebody else has ordered can only be waited for', async () => {
  const { generalLock, mei, open } = await atHome('Z6R');
  queueAccessChange(generalLock.lock, { subject: mei, enable: false, operatorId: 4711 });
  const { press, shows } = await open();
  await press(cancelPause);
  await press(strings('editLockUserInfoPage.cancelPauseButtonTitle'));
  await shows(strings('editLockUserInfoPage.operationFailedContent'));
  const calls = simulated.world.events.all('call').map(({ title }) => title);
  expect(calls).not.toContain('UNDO_REMOTE_LOCK_USER_HANDLE');
});

test('a General lock wants to see a password of the user', async () => {
  const { generalLock, open } = await atHome('Z3R');
  generalLock.people.setPassword(generalLock.people.requireUser(1), undefined);
  const { press, shows } = await open();
  await press(pause);
  await press(confirm);
  await shows(strings('common.remoteManageNoPwdPopContent'));
});
