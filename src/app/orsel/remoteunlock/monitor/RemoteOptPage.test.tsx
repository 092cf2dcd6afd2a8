/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { waitUntil } from '@orsel/testing/waitUntil';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { RemoteOptPage } from './RemoteOptPage';

const app = simulatedWorld();
const { REMOTE_LOOK_OUTSIDE_CMD: code } = remoteOperations;

async function lookAtDoor() {
  const { generalLock, user } = createLockOwner(app.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const open = () => openScreen(RemoteOptPage, { lockInfo, closeMicAndSpeaker: true });
  const called = (call: string) =>
    app.world.events.all('call').filter(({ title }) => title === call).length;
  return { ...open(), open, generalLock, called };
}

const running = () => monitorSessions(app.world).running.length;

test('the door is shown, with light, until the user leaves', async () => {
  const { press, shows, close } = await lookAtDoor();
  await press('补光：开');
  await shows('补光：关');
  expect(running()).toBe(1);
  // They have chosen silence.
  const heard = app.world.events.all('world').map(({ title }) => title);
  expect(heard).not.toContain('The door hears the phone');
  close();
  await waitUntil(() => running() === 0);
});

test('nobody watches from behind other apps', async () => {
  const { shows } = await lookAtDoor();
  await shows('补光：开');
  app.world.phone.appState = 'background';
  await waitUntil(() => running() === 0);
  await shows('[本次视频监控已结束]');
});

test('the camera goes off again for a user who has not waited', async () => {
  faults(app.world).set('GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ', { delay: 300 });
  const { called, close } = await lookAtDoor();
  await waitUntil(() => called('GENERAL_LOCK_GET_LOCK_STATUS') === 1);
  close();
  await waitUntil(() => called('GENERAL_LOCK_LOOK_OUTSIDE_CMD') === 1);
  expect(running()).toBe(0);
});

test.each([
  ['once the network is back', false],
  ['before they look again', true],
])('a look whose end the cloud has not heard of is closed %s', async (_, looksAgain) => {
  const { world } = app;
  const call = 'GENERAL_LOCK_LOOK_OUTSIDE_CMD';
  const { shows, called, close, open } = await lookAtDoor();
  await shows('补光：开');
  faults(world).set(call, { status: 500 });
  close();
  await waitUntil(() => called(call) === 1);
  expect(running()).toBe(1);
  faults(world).clear();
  if (looksAgain) {
    await open().shows('补光：开');
  } else {
    world.phone.online = false;
    world.phone.online = true;
    await waitUntil(() => running() === 0);
  }
});

test('a look that the phone has ended with the app keeps its user out no longer', async () => {
  const { shows, open } = await lookAtDoor();
  await shows('补光：开');
  const [first] = monitorSessions(app.world).running;
  // Nothing has closed the first screen.
  open();
  await waitUntil(() => monitorSessions(app.world).running.some((look) => look !== first));
  expect(running()).toBe(1);
});

/** What the lock says, what the user reads, and which of "closed" and "could not be seen" the cloud hears. */
test.each<[keyof typeof code, string, number, number]>([
  ['LOCK_BE_OTHER_USER_LOOKING', '[门锁正被其他用户监控中]', 1, 0],
  ['LOCK_CANCELED', '[发生本地开锁或管理]', 0, 1],
  ['LOCK_MANAGE', '[门锁处于管理模式]', 1, 1],
  ['REMOTE_OUTLOOK_INTERRUPT', '[与门锁视频通讯中断]', 1, 1],
])('%s', async (name, reason, closed, reported) => {
  const { shows, called, close } = await lookAtDoor();
  await waitUntil(() => running() === 1);
  monitorSessions(app.world).running[0]?.setStatus(code[name]);
  await shows(reason);
  close();
  const heard = () => [
    called('GENERAL_LOCK_LOOK_OUTSIDE_CMD'),
    called('GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT'),
  ];
  await waitUntil(() => heard().join() === [closed, reported].join());
});

test('a picture ends once the cloud knows no more of it', async () => {
  const { shows } = await lookAtDoor();
  await shows('补光：开');
  const { ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT: gone } = errorCodes;
  faults(app.world).set('GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS', { code: gone });
  await shows('[与门锁视频通讯超时]');
});

test('nobody waits for a lock that sleeps', async () => {
  const { generalLock, shows } = await lookAtDoor();
  generalLock.params = { lock: { ...generalLock.params.lock, r_video: 0 } };
  await shows(strings('common.remoteManageNoKeepAlivePopContent'));
  await shows('[门锁未开启保活模式]');
});
