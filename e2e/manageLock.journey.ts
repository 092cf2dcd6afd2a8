import { waitUntil } from '@orsel/testing/waitUntil';
import { unlockWithFinger } from '@simulator/devices/lock/atDoor';
import type { Lock } from '@simulator/devices/lock/Lock';
import { lockRegistry } from '@simulator/devices/lock/LockRegistry';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const waitForText = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();

async function enterManagementMode(newFirmware?: Lock['newFirmware']): Promise<Lock> {
  const { world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  const lock = lockRegistry(world).findByModel('Z6R');
  if (!lock) {
    throw new Error('The sample home has no such lock');
  }
  lock.newFirmware = newFirmware;
  await press(/^Workshop/);
  await press('Device Information');
  await press('进入门锁管理模式');
  await waitForText('Verify Password');
  for (const digit of '135790') {
    await press(digit);
  }
  return lock;
}

test('changes the volume, adds a user with a fingerprint and a password, and suspends the user', async () => {
  const { page, world } = journey;
  const lock = await enterManagementMode();

  await press('设置');
  await press('声音与显示');
  await press(/^音量调节/);
  await page.getByRole('radio', { name: '高' }).click();
  await page.getByRole('radio', { name: '高', checked: true }).waitFor();
  await press('确定');
  await waitUntil(() => lock.volume === 3);
  await goBack(journey);
  await goBack(journey);

  await press(/^用户管理/);
  await press('新增用户');
  await press('下一步');
  await press('用户01');
  await press(/^指纹/);
  await press('添加指纹');
  await waitUntil(() => lock.enrolment !== undefined);
  await waitForText('指纹添加成功');
  await press('完成');
  const guest = lock.users.at(-1);
  unlockWithFinger(lock, guest?.id);
  expect(lock.isOpen).toBe(true);
  // The door locks itself after a few seconds.
  world.clock.advance(10_000);

  await goBack(journey);
  await press(/^密码/);
  // The app requires the new password twice.
  for (const digit of '284071284071') {
    await press(digit);
  }
  await press('完成');
  expect(typePassword(lock, '284071')).toBe(true);
  world.clock.advance(10_000);

  await press('用户01');
  await press('暂停使用');
  await press('立即暂停');
  await waitForText('恢复使用');
  unlockWithFinger(lock, guest?.id);
  expect(lock.isOpen).toBe(false);

  await goBack(journey);
  await goBack(journey);
  await goBack(journey);
  await press('Return');
  await press('立即退出');
  await page.getByText("Robin's device").waitFor();
  await waitUntil(() => !lock.isConnected);
});

test('changes the network, the time zone and the firmware of a lock', async () => {
  const { page, world } = journey;
  const lock = await enterManagementMode([2, 0, 4310]);

  await press(/^门锁网络/);
  await press(/^梧桐里/);
  await page.getByRole('textbox').last().fill('wutong-8');
  await press('连接');
  await waitForText('连接指定网络成功');
  await press('确定');
  await waitUntil(() => lock.network?.ssid === '梧桐里');
  await goBack(journey);

  await press(/^设置/);
  await press('日期与时间');
  await press(/^时区设置/);
  await page.getByRole('radio', { name: /巴黎/ }).click();
  await press('确定');
  await waitForText('自动对时成功');
  await press('确定');
  await waitUntil(() => lock.time.zone === 1);
  await goBack(journey);

  await press(/^关于门锁/);
  await press(/^版本/);
  await press('升级');
  await press('立即升级');
  await waitUntil(() => !lock.isConnected);
  world.clock.advance(2000);
  await waitUntil(() => lock.firmware[0] === 2);
  unlockWithFinger(lock);
  expect(lock.isOpen).toBe(true);
});
