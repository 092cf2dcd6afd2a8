/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import type { RemoteSetting } from '@orsel/cloud/api/responses/generalLock';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { notifications } from '@orsel/foundation/constants/notifications';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import type { GeneralLock } from '@simulator/devices/general/GeneralLock';
import { changeRemoteSetting } from '@simulator/devices/general/tasks';
import { simulatedWorld } from '@simulator/testing';
import { act, screen } from '@testing-library/react';
import { RemoteSetLockPage } from './RemoteSetLockPage';

const simulated = simulatedWorld();
/**
 * The tests find the switches by these names, so they must equal the texts that `settingName`
 * returns for this model.
 */
const monitoring = '远程实时监控';
// This setting has the `optType` 1.
const light = '门铃灯';

/**
 * Opens the screen once. With `show`, a test can open it again for the same lock and account,
 * which creates a new store.
 */
async function open() {
  const { generalLock, account, user } = createLockOwner(simulated.world, 'U3M+');
  // Disconnects the lock, so that it applies commands only when a test calls `synchronise`.
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  // The cloud may omit `tmpStatus` if no change is pending.
  generalLock.settings = generalLock.settings.map((setting) => ({ ...setting, tmpStatus: null }));
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const show = () => openScreen(RemoteSetLockPage, { lockInfo });
  return { generalLock, account, show, ...show() };
}

const isOn = (name: string) =>
  screen.getByRole('switch', { name }).getAttribute('aria-checked') === 'true';

/** The lock contacts the cloud, which then sends a push message to the app. */
function synchronise(generalLock: GeneralLock) {
  // The lock has to contact the cloud before the push message is sent, because the message makes
  // the screen load the settings again.
  generalLock.synchronise();
  const type = notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS;
  AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, { type });
}

test('shows a change as pending until the lock has applied it', async () => {
  const { generalLock, account, show, press, waitForText, unmount } = await open();
  await press(monitoring);
  await press('确定');
  await waitForText(`${monitoring}（等待门锁处理中）`);
  // Monitoring starts switched on, so the press requests off. While the change is pending, the
  // switch shows the requested value, not the lock's current one.
  expect(isOn(`${monitoring}（等待门锁处理中）`)).toBe(false);
  // No confirmation follows here: the store refuses a second change while one is pending.
  await press(light);
  await waitForText('门锁还有未处理的任务，请稍后再试');
  // The command must have reached the lock's queue before the screen closes, or the reopened
  // screen might find nothing pending.
  await waitUntil(() => generalLock.tasks.length > 0);
  unmount();

  // The new store knows nothing of the earlier press. It can show the change as pending only
  // because the cloud reports a `tmpStatus` that differs from `status`.
  const again = show();
  await again.waitForText(`${monitoring}（等待门锁处理中）`);
  synchronise(generalLock);
  await again.waitForText(monitoring);
  expect([isOn(monitoring), isOn(light)]).toEqual([false, false]);

  // The setting is changed on another phone.
  generalLock.queueTask(
    changeRemoteSetting(generalLock, generalLock.people.findOrAddPhone(account), {
      optType: 1,
      setVal: '1',
    }),
  );
  // This screen didn't request the change, so the switch has to follow the value that the cloud
  // reports.
  synchronise(generalLock);
  await waitUntil(() => isOn(light));
});

test('shows a change as pending if the cloud accepted it but its response was lost', async () => {
  const { generalLock, account, press, waitForText } = await open();
  // Waits for the first load. If the change were queued earlier, the screen would already show it
  // as pending and refuse the press.
  await screen.findByText(light);
  const command = { optType: 1, setVal: '1' };
  generalLock.queueTask(
    changeRemoteSetting(generalLock, generalLock.people.findOrAddPhone(account), command),
  );
  // Together with the task queued above, the failed request looks like a lost response: the cloud
  // has the change, but the app gets an error. The pending label can then come only from the
  // reload after the failure.
  faults(simulated.world).set('GENERAL_LOCK_REMOTE_SET_PARAMS', { status: 500 });
  await press(light);
  await press('确定');
  await waitForText(strings('errorMessage.serverApiError'));
  await waitForText(`${light}（等待门锁处理中）`);
});

test('ignores an outdated list of settings that arrives after a change', async () => {
  const { generalLock, press } = await open();
  await screen.findByText(light);
  let respond = () => {};
  // Keeps the read open until the test calls `respond`. The empty list stands for settings that
  // were never changed, so applying it would reset the light to its default and remove the pending
  // label.
  const pendingResponse = new Promise<Outcome<RemoteSetting[]>>((resolve) => {
    respond = () => resolve({ data: [] });
  });
  // Only the first read is held back. Later ones, such as the reload after the change, reach the
  // real method.
  const read = jest
    .spyOn(generalLocks(), 'getRemoteSetParams')
    .mockReturnValueOnce(pendingResponse);
  const sendChange = jest.spyOn(generalLocks(), 'remoteSetLockParams');
  synchronise(generalLock);
  // Makes sure that the outdated read began before the change was sent.
  expect(read).toHaveBeenCalledTimes(1);
  await press(light);
  await press('确定');
  await waitUntil(() => sendChange.mock.results.length > 0);
  // Waits for the response to the change, so that the accepted value is in place before the old
  // list arrives.
  await act(() => sendChange.mock.results[0]?.value);
  respond();
  // Gives the late response time to be handled. The label is then looked up without waiting,
  // because it must still be there, not come back later.
  await act(() => new Promise(setImmediate));
  screen.getByText(`${light}（等待门锁处理中）`);
});

test('reports a change that the lock has not applied, and restores the previous value', async () => {
  const { generalLock, press, waitForText, expectNavigation } = await open();
  await press(light);
  await press('确定');
  await waitForText(`${light}（等待门锁处理中）`);
  await waitUntil(() => generalLock.tasks.length > 0);
  // The command expires before the lock contacts the cloud.
  simulated.world.clock.advance(remoteOperations.DATA_TIME_STAMP.TIME_STAMP_72_HOUR);
  // The expired command leaves the light at '0', and nothing is pending any more. The store
  // compares this '0' with the requested '1' and reports the change as failed.
  synchronise(generalLock);
  await waitForText('修改未生效');
  expect(isOn(light)).toBe(false);

  // The cloud rejects a change while another one is pending.
  const code = errorCodes.ERR_HTTP_SERVER_DATA_EXIST;
  faults(simulated.world).set('GENERAL_LOCK_REMOTE_SET_PARAMS', { code });
  await press(monitoring);
  await press('确定');
  await waitForText('门锁存在未处理的任务，请稍后再试');
  // Monitoring was on before the rejected change, so the switch must return to on.
  expect(isOn(monitoring)).toBe(true);
  // This press closes the error popup, which then leaves the screen. The one before it confirmed
  // the change.
  await press('确定');
  await expectNavigation('goBack');
});
