/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { cardFor } from '@orsel/testing/cardFor';
import { robinAtHome } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { reported } from '@orsel/testing/unwrap';
import { fetchOrders, order } from '@simulator/cloud/locks/accessChanges';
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
  const { home, user } = robinAtHome(simulated.world, model);
  const lockInfo = await cardFor(user, home.deviceId);
  const mei = home.people.userWithId(2);
  const open = async () => {
    const users = await reported(tolvinLocks().getUserList(lockInfo));
    const [userInfo] = users.filter(({ id }) => id === mei.id);
    if (!userInfo) {
      throw new Error('The lock has lost a user');
    }
    return openScreen(EditLockUserInfoPage, { userInfo, lockInfo });
  };
  return { home, mei, lockInfo, open };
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
  const { home, lockInfo, open } = await atHome('Z6R');
  const { press, shows } = await open();
  await orderPause(press, '000000');
  await shows('门锁管理密码错误');
  await orderPause(press, '135790');
  await shows(pausing);

  const asked = jest.spyOn(tolvinLocks(), 'getUserList');
  fetchOrders(home.lock);
  hearFrom('another');
  expect(asked).not.toHaveBeenCalled();
  hearFrom(lockInfo.deviceId);
  await shows(paused);
});

test('what somebody else has ordered can only be waited for', async () => {
  const { home, mei, open } = await atHome('Z6R');
  order(home.lock, { subject: mei, enable: false, operatorId: 4711 });
  const { press, shows } = await open();
  await press(cancelPause);
  await press(strings('editLockUserInfoPage.cancelPauseButtonTitle'));
  await shows(strings('editLockUserInfoPage.operationFailedContent'));
  const calls = simulated.world.events.all('call').map(({ title }) => title);
  expect(calls).not.toContain('UNDO_REMOTE_LOCK_USER_HANDLE');
});

test('a General lock wants to see a password of the user', async () => {
  const { home, open } = await atHome('Z3R');
  home.people.setPassword(home.people.userWithId(1), undefined);
  const { press, shows } = await open();
  await press(pause);
  await press(confirm);
  await shows(strings('common.remoteManageNoPwdPopContent'));
});
