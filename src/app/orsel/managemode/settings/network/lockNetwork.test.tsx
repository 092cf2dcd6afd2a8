/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { manageLock } from '@orsel/testing/manageLock';
import { openScreen } from '@orsel/testing/openScreen';
import { until } from '@orsel/testing/until';
import { simulatedWorld } from '@simulator/testing';
import { LMWiFiListPage } from './LMWiFiListPage';

const simulated = simulatedWorld();

async function open(model: string) {
  const { lock } = await manageLock(simulated.world, { model });
  // Only the test of the list has the time to wait for more.
  lock.hasLookedAround = model !== 'Z6R';
  const left = jest.fn();
  return { lock, left, ...openScreen(LMWiFiListPage, { reloadData: left }) };
}

test('a lock joins another network once its password is right', async () => {
  const { lock, left, press, write, shows, close } = await open('Z6R');
  // The lock finds it only at its second look.
  await press('梧桐里');
  await write('wrong');
  await press('连接');
  await press('重新输入');
  await write('wutong-8');
  await press('连接');
  await shows('连接指定网络成功');
  expect(lock.network?.ssid).toBe('梧桐里');
  await press('确定');
  close();
  expect(left).toHaveBeenCalledWith(true);
});

test('the phone goes after a lock whose own network moves to another channel', async () => {
  const { lock, press, write, shows } = await open('H6R');
  await press('梧桐里');
  await write('wutong-8');
  await press('连接');
  await press(/知道了/);
  await shows('连接指定网络成功');
  expect(lock.network?.ssid).toBe('梧桐里');
  expect(simulated.world.wifi.joined.ssid).toMatch(/_AP_1$/);
  await until(() => lock.isConnected);
});

test('the user of an iPhone has to lead it there, and the management ends', async () => {
  const { phone } = simulated.world;
  phone.facts = { ...phone.facts, os: 'ios' };
  await simulated.restartApp();
  const { lock, press, write, shows, leads } = await open('H6R');
  await press('梧桐里');
  await write('wutong-8');
  await press('连接');
  await shows(/手机需重新进入管理模式/);
  await press(/知道了/);
  await leads('reset', ['mainPage']);
  expect(lock.network?.ssid).toBe('梧桐里');
});
