import { until } from '@orsel/testing/until';
import { unlockWithFinger } from '@simulator/devices/lock/atDoor';
import { locksAround } from '@simulator/devices/lock/LocksAround';
import { furnishSample } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { signIn } from './support/signIn';

const journey = journeys();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const shows = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();
const back = () => journey.page.getByLabel('Return').last().click();

test('Robin gives a guest a fingerprint at the door, and later takes the door from them', async () => {
  const { page, world } = journey;
  furnishSample(world);
  await signIn(journey);
  const lock = locksAround(world).ofModel('Z6R');
  if (!lock) {
    throw new Error('The sample has no such lock');
  }
  await press(/^Workshop/);
  await press('设备信息');
  await press('进入门锁管理模式');
  await shows('Verify Password');
  for (const digit of '135790') {
    await press(digit);
  }

  await press('设置');
  await press('声音与显示');
  await press(/^音量调节/);
  await page.getByRole('radio', { name: '高' }).click();
  await page.getByRole('radio', { name: '高', checked: true }).waitFor();
  await press('确定');
  await until(() => lock.volume === 3);
  await back();
  await back();

  await press(/^用户管理/);
  await press('新增用户');
  await press('下一步');
  await press('用户01');
  await press(/^指纹/);
  await press('添加指纹');
  await until(() => lock.task !== undefined);
  await shows('指纹添加成功');
  await press('完成');
  const guest = lock.users.at(-1);
  unlockWithFinger(lock, guest?.id);
  expect(lock.isOpen).toBe(true);
  world.clock.advance(10_000);

  await back();
  await press('用户01');
  await press('暂停使用');
  await press('立即暂停');
  await shows('恢复使用');
  unlockWithFinger(lock, guest?.id);
  expect(lock.isOpen).toBe(false);

  await back();
  await back();
  await back();
  await back();
  await press('立即退出');
  await page.getByText("Robin's device").waitFor();
  await until(() => !lock.isConnected);
});
