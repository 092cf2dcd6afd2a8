/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { manageLock } from '@orsel/testing/manageLock';
import { openScreen } from '@orsel/testing/openScreen';
import { until } from '@orsel/testing/until';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { lockUser } from '../../users/lockRecords';
import { LMLockUserPasswordDetailPage } from './LMLockUserPasswordDetailPage';
import { LMPwdSetPage } from './LMPwdSetPage';

const simulated = simulatedWorld();

async function meet(id: number) {
  const { lock } = await manageLock(simulated.world, { model: 'Z6R' });
  managedUsers().sendUserListFromLock();
  await until(() => lockUser(id) !== undefined);
  return { lock, user: lockUser(id) as LockUserRecord };
}

test('a user gets a password that nobody else has, and opens the door with it', async () => {
  const { lock, user } = await meet(2);
  const { press, shows, leads } = openScreen(LMPwdSetPage, { lockUser: user });
  const type = (digits: string) => {
    for (const digit of digits) {
      fireEvent.click(screen.getByText(digit));
    }
  };
  type('246810246810');
  await shows('已存在相似密码，请重新设置');
  await press('确定');
  type('284071284071');
  await leads('replace', 'authKeyResult', { authType: 7, keyTypeName: '密码' });
  expect(typePassword(lock, '284071')).toBe(true);
  await until(() => user.pwdEnable);
});

test('a password is there until the lock has deleted it', async () => {
  const { lock, user } = await meet(1);
  const { press, shows, leads } = openScreen(LMLockUserPasswordDetailPage, { userInfo: user });
  const deleteIt = async () => {
    await press('删除密码');
    await press('立即删除');
  };
  lock.tricks = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await deleteIt();
  await shows('删除失败');
  expect(user.pwdEnable).toBe(true);

  await deleteIt();
  await leads('goBack');
  expect(typePassword(lock, '246810')).toBe(false);
  await until(() => !user.pwdEnable);
});
