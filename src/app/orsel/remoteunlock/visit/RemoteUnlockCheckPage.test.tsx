/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { RemoteUnlockCheckPage } from './RemoteUnlockCheckPage';

const app = simulatedWorld();
afterEach(() => jest.useRealTimers());

/** `fromPage`: 1 for a visitor who has already rung, 0 to wait for one. */
async function setUp(fromPage: number) {
  const { generalLock, user } = createLockOwner(app.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const { lockSn, name: lockName } = lockInfo;
  const ring = (ringType?: Visit['ringType']) => visits(app.world).ring(lockSn, ringType);
  const open = () => openScreen(RemoteUnlockCheckPage, { lockInfo, lockSn, lockName, fromPage });
  return { ring, open };
}

test.each([
  ['plain', 'catEyePhotoUnlock', 'visitor'],
  ['video', 'catEyeVideoUnlock', 'remoteTask'],
] as const)(
  'opens the screen for a %s visit, even after a failed request',
  async (ringType, route, paramName) => {
    const { ring, open } = await setUp(0);
    faults(app.world).set('GET_REMOTE_UNLOCK_TASK', { code: 7, times: 1 });
    const { waitForText, expectNavigation } = open();
    await waitForText(strings('errorMessage.ERROR_GET_REMOTE_UNLOCK_RECORD_ERROR'));
    const { tid } = ring(ringType);
    await expectNavigation(
      'replace',
      route,
      expect.objectContaining({ [paramName]: expect.objectContaining({ tid }) }),
    );
  },
);

test('shows that no visitor has rung, then closes', async () => {
  const { open } = await setUp(0);
  const { waitForText, expectNavigation } = open();
  await waitForText('等待门锁远程呼叫中...');
  const [end, later] = [Date.now() + 90_000, Date.now() + 95_000];
  jest.spyOn(Date, 'now').mockReturnValue(end);
  await waitForText('未收到门锁呼叫');
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await expectNavigation('goBack');
});

test('still opens a call that the cloud reports just after the time is up', async () => {
  const { ring, open } = await setUp(0);
  const sound = jest.spyOn(appWide(), 'playSound');
  freezeTime();
  const advanceClock = (ms: number) => jest.setSystemTime(Date.now() + ms);
  ring('video');
  faults(app.world).set('GET_REMOTE_UNLOCK_TASK', { delay: 1500 });
  const { waitForText, expectNavigation, navigationCalls } = open();
  // One second before the end of the countdown. The delayed response arrives half a second after the end.
  advanceClock(89_000);
  await fastForward(waitForText('未收到门锁呼叫'));
  // The sound announces the visitor. Their call opens a second later.
  await fastForward(waitUntil(() => sound.mock.calls.length > 0));
  // Without the visitor, the screen would have closed by now.
  advanceClock(5000);
  await fastForward(expectNavigation('replace', 'catEyeVideoUnlock', expect.anything()));
  expect(navigationCalls).toHaveLength(1);
});

test('closes with a message when the tapped notification is outdated', async () => {
  const { open } = await setUp(1);
  const { waitForText, expectNavigation } = open();
  await waitForText('未收到门锁呼叫');
  await expectNavigation('goBack');
});

test('keeps waiting at a D1 lock when the tapped notification is outdated', async () => {
  const { world } = app;
  seedSampleWorld(world);
  const robin = world.account('13800000001');
  const row = robin.cardRows().find(({ nickname }) => nickname === 'Studio');
  const lockInfo = await signInAndLoadCard(world.signIn(robin), row?.deviceId ?? '');
  const { lockSn, name: lockName } = lockInfo;
  const params = { lockInfo, lockSn, lockName, fromPage: 1 };
  const { expectNavigation, navigationCalls } = openScreen(RemoteUnlockCheckPage, params);
  await waitUntil(() =>
    world.events.all('call').some(({ title }) => title === 'GET_REMOTE_UNLOCK_TASK'),
  );
  visits(world).ring(lockSn, 'photo');
  await expectNavigation('replace', 'catEyePhotoUnlock', expect.anything());
  expect(navigationCalls).toHaveLength(1);
});
