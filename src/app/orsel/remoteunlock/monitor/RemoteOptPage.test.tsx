/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { RemoteOptPage } from './RemoteOptPage';

const simulated = simulatedWorld();
const { REMOTE_LOOK_OUTSIDE_CMD: statusCodes } = remoteOperations;

/** Opens the screen. The light's button, `补光：开` or `补光：关`, appears when the video is running. */
async function startMonitoring() {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const open = () => openScreen(RemoteOptPage, { lockInfo, closeMicAndSpeaker: true });
  const requestCount = (requestName: string) =>
    simulated.world.events.all('call').filter(({ title }) => title === requestName).length;
  return { ...open(), open, generalLock, requestCount };
}

const sessionCount = () => monitorSessions(simulated.world).running.length;

test('shows the door, switches the light, and ends the session when the screen closes', async () => {
  const { press, waitForText, unmount } = await startMonitoring();
  await press('补光：开');
  await waitForText('补光：关');
  expect(sessionCount()).toBe(1);
  // The screen was opened with microphone and speaker off.
  const events = simulated.world.events.all('world').map(({ title }) => title);
  expect(events).not.toContain('The microphone is on');
  unmount();
  await waitUntil(() => sessionCount() === 0);
});

test('ends the session when the app goes to the background', async () => {
  const { waitForText } = await startMonitoring();
  await waitForText('补光：开');
  simulated.world.phone.appState = 'background';
  await waitUntil(() => sessionCount() === 0);
  await waitForText('[本次视频监控已结束]');
});

test('turns the camera off again if the user leaves before the video has started', async () => {
  faults(simulated.world).set('GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ', { delay: 300 });
  const { requestCount, unmount } = await startMonitoring();
  // The app checks the lock's status just before it turns the camera on.
  await waitUntil(() => requestCount('GENERAL_LOCK_GET_LOCK_STATUS') === 1);
  unmount();
  // This command turns the camera off.
  await waitUntil(() => requestCount('GENERAL_LOCK_LOOK_OUTSIDE_CMD') === 1);
  expect(sessionCount()).toBe(0);
});

test.each([
  ['when the network is back', false],
  ['before the next session', true],
])('repeats a failed stop request %s', async (_, startsAgain) => {
  const { world } = simulated;
  const stopRequest = 'GENERAL_LOCK_LOOK_OUTSIDE_CMD';
  const { waitForText, requestCount, unmount, open } = await startMonitoring();
  await waitForText('补光：开');
  faults(world).set(stopRequest, { status: 500 });
  unmount();
  await waitUntil(() => requestCount(stopRequest) === 1);
  expect(sessionCount()).toBe(1);
  faults(world).clear();
  if (startsAgain) {
    // The cloud refuses a new session while the old one is running.
    await open().waitForText('补光：开');
  } else {
    world.phone.online = false;
    world.phone.online = true;
    await waitUntil(() => sessionCount() === 0);
  }
});

test('replaces a session left over from a terminated app', async () => {
  const { waitForText, open } = await startMonitoring();
  await waitForText('补光：开');
  const [first] = monitorSessions(simulated.world).running;
  // Like a terminated app, the first screen hasn't closed its session.
  open();
  await waitUntil(() =>
    monitorSessions(simulated.world).running.some((session) => session !== first),
  );
  expect(sessionCount()).toBe(1);
});

/**
 * Columns: status of the lock, message for the user, then the number of stop requests and of result reports
 * to the cloud.
 */
test.each<[keyof typeof statusCodes, string, number, number]>([
  ['LOCK_BE_OTHER_USER_LOOKING', '[门锁正被其他用户监控中]', 1, 0],
  ['LOCK_CANCELED', '[发生本地开锁或管理]', 0, 1],
  ['LOCK_MANAGE', '[门锁处于管理模式]', 1, 1],
  ['REMOTE_OUTLOOK_INTERRUPT', '[与门锁视频通讯中断]', 1, 1],
])(
  'shows why there is no video for the status %s',
  async (name, reason, stopRequests, resultReports) => {
    const { waitForText, requestCount, unmount } = await startMonitoring();
    await waitUntil(() => sessionCount() === 1);
    monitorSessions(simulated.world).running[0]?.setStatus(statusCodes[name]);
    await waitForText(reason);
    unmount();
    const counts = () => [
      requestCount('GENERAL_LOCK_LOOK_OUTSIDE_CMD'),
      requestCount('GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT'),
    ];
    await waitUntil(() => counts().join() === [stopRequests, resultReports].join());
  },
);

test('ends the session when the cloud reports a timeout', async () => {
  const { waitForText } = await startMonitoring();
  await waitForText('补光：开');
  const { ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT: timedOut } = errorCodes;
  faults(simulated.world).set('GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS', { code: timedOut });
  await waitForText('[与门锁视频通讯超时]');
});

test('shows the reason if the video cannot start because keep-alive is off', async () => {
  const { generalLock, waitForText } = await startMonitoring();
  // `r_video` 0 turns keep-alive off.
  generalLock.params = { lock: { ...generalLock.params.lock, r_video: 0 } };
  await waitForText(strings('common.remoteManageNoKeepAlivePopContent'));
  await waitForText('[门锁未开启保活模式]');
});
