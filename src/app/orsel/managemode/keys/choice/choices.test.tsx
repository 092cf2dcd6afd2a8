/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { createLockUser } from '@simulator/devices/lock/usersAndKeys';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { findLockUser } from '../../users/lockRecords';
import { LMSelectAddCardKeyPage } from './LMSelectAddCardKeyPage';
import { LMSelectAddKeyUserPage } from './LMSelectAddKeyUserPage';

const simulated = simulatedWorld();

/**
 * Opens the choice of a user for a new password on a lock with `userCount` users in total, which
 * must be at least 3.
 */
async function openUserChoice(userCount: number) {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  // Users 0 to 2 already exist. The new ones have a password.
  for (let id = 3; id < userCount; id += 1) {
    // IDs 3 to 32 give the passwords 284013 to 284042, so each has six digits and none repeats.
    lock.users = [...lock.users, createLockUser(id, `Guest ${id}`, `2840${id + 10}`)];
  }
  return openScreen(LMSelectAddKeyUserPage, { authType: ble.SELECT_AUTH_PWD });
}

// With 32 users there is room for one more, so the button must lead to the next screen.
test('allows adding a user to a lock with 32 users', async () => {
  const { press, waitForText, expectNavigation } = await openUserChoice(32);
  await waitForText('小美');
  await press('新增用户');
  await expectNavigation('replace', 'lockManageAddLockUser', expect.anything());
});

test('offers only users without a password, and allows no more than 33 users', async () => {
  const { press, waitForText, expectNavigation } = await openUserChoice(33);
  await press('小美');
  // These users are on the lock, but the filter for passwords must hide them.
  expect(screen.queryByText(/Robin|Guest/)).toBeNull();
  // At 33 users, this must open a popup instead of the screen for a new user.
  await press('新增用户');
  await waitForText('用户数量已达上限，无法继续添加。');
  // Closes the popup, then confirms the choice on the screen below.
  await press('确定');
  await press('确定');
  await expectNavigation('replace', 'pwdSet', { lockUser: findLockUser(2) });
});

// The two versions lie on either side of the limit: 25 is too low whatever the last number is, and
// 26 is just enough.
test.each([
  ['1.25.9', []],
  ['1.26.0', ['华为钱包门钥匙']],
])('requires firmware 1.26 for the wallet key on F8 locks: %s', async (version, keys) => {
  const { lockInfo } = await enterManagementMode(simulated.world, { model: 'F8/F8H/F8H Pro' });
  // Must be set before the screen opens, because the list of cards depends on it.
  lockInfo.currentVersion = version;
  openScreen(LMSelectAddCardKeyPage, {});
  // This card is offered with both versions. Waiting for it proves that the list is there before
  // the wallet key is found missing.
  await screen.findByText('卡扣钥匙');
  expect(screen.queryAllByText('华为钱包门钥匙').map(({ textContent }) => textContent)).toEqual(
    keys,
  );
});
