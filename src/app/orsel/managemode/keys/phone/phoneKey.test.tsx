/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { settings } from '@orsel/foundation/settings';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { endManagement } from '@simulator/devices/lock/atDoor';
import { simulatedWorld } from '@simulator/testing';
import { screen, waitFor } from '@testing-library/react';
import { AuthPhonePage } from './AuthPhonePage';
import { AuthPhoneResultPage } from './AuthPhoneResultPage';
import { SelectUserPage } from './SelectUserPage';

const simulated = simulatedWorld();

test.each([
  ['over Bluetooth', 'Z6R'],
  ["over the lock's hotspot", 'H6R'],
])('adds this phone as a key of the chosen user %s', async (_, model) => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model });
  const choice = openScreen(SelectUserPage, { deviceProfile });
  await choice.press('小美');
  await choice.press('确定');
  const [, , nextParams] = choice.navigationCalls.find(([, to]) => to === 'authPhone') ?? [];
  choice.unmount();

  const { expectNavigation } = openScreen(AuthPhonePage, nextParams as ParamsOf<'authPhone'>);
  await waitUntil(() => lock.enrolment !== undefined);
  simulated.world.clock.advance(2000);
  await expectNavigation('replace', 'authPhoneResult', { retCode: 0, deviceProfile });
  // 1: the type of QEV keys.
  const id = simulated.world.phone.keys.certificateId(1);
  expect(lock.keys).toContainEqual(expect.objectContaining({ id, userId: 2 }));
});

test('goes back if the connection is lost while the user is being chosen', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const { waitForText, press, expectNavigation } = openScreen(SelectUserPage, { deviceProfile });
  await waitForText('小美');
  endManagement(lock);
  await waitForText('与门锁断开连接');
  await press('确定');
  await expectNavigation('goBack');
});

test('shows one popup if the connection is lost before the phone is added', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const lockUser = new LockUserRecord();
  lock.closeConnection();
  const { waitForText, press, expectNavigation } = openScreen(AuthPhonePage, {
    lockUser,
    deviceProfile,
  });
  await waitForText('与门锁断开连接');
  expect(screen.queryByText(/门锁未添加/)).toBeNull();
  await press('确定');
  await expectNavigation('goBack');
});

test('before leaving, asks the owner once to replace the factory password', async () => {
  const { deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' }, (lock) => {
    lock.adminPassword = settings.initialAdminPassword;
  });
  const { press, expectNavigation } = openScreen(AuthPhoneResultPage, {
    retCode: 0,
    deviceProfile,
  });
  await press('取消');
  await press('立即设置');
  await expectNavigation('navigate', 'setAdminPwd', { hasBack: true });
  await press('取消');
  await expectNavigation('reset', ['mainPage']);
});

test('reports the new lock to the cloud again on retry', async () => {
  const { deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  faults(simulated.world).set('BOND_SUBMIT_LOCK_INFO', { code: 500 });
  const { waitForText, press, expectNavigation } = openScreen(AuthPhoneResultPage, {
    retCode: 0,
    deviceProfile,
  });
  await waitForText('您的账号中还没有这把门锁');
  faults(simulated.world).clear();
  await press(strings('common.retryTxt'));
  await waitFor(() => expect(screen.queryByText('您的账号中还没有这把门锁')).toBeNull());
  await press('确定');
  await expectNavigation('replace', 'cardManageHomePage', { deviceProfile });
});
