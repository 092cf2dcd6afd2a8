import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { statistics } from './BehaviorStatisticsController';

const simulated = simulatedWorld();
const { QEV, KEYSTORE } = CONSTANT.USE_LOCAL_KEY_TYPE;
const { ACTION_KEY } = CONSTANT.USER_ACTION.ACTION_ID;
const hourMs = 60 * 60 * 1000;
const controller = statistics();

const recordUse = (keyType: number | '') => controller.event(ACTION_KEY, { keyType });
const report = () => unwrap(controller.collectKeyUsageInformation());
const countUnreported = async () =>
  (await DBUtils.getUserActionHelper().getDataByActionType(ACTION_KEY)).length;
const nextReport = () =>
  simulated.world.events.next('world', ({ title }) => title.includes('usage data'));

afterEach(clearCache);

test('reports the last use of each key once a day, and retries a failed report', async () => {
  const { world } = simulated;
  const account = world.account('13800000001');
  await setCurrentUser(world.signIn(account));
  let elapsedMs = 0;
  const realNow = Date.now;
  // Always increases, because a report keeps the actions of its own millisecond.
  let callCount = 0;
  jest.spyOn(Date, 'now').mockImplementation(() => realNow() + elapsedMs + callCount++);

  await recordUse(QEV);
  const keyId = account.certificates[0]?.keyId;
  expect((await nextReport()).text).toContain(`Type ${QEV}, id ${keyId}:`);
  // Waits until the running report has finished.
  await report();

  elapsedMs = 23 * hourMs;
  await recordUse(KEYSTORE);
  await recordUse(QEV);
  // A use without a key type is stored, but not reported.
  await recordUse('');
  await report();
  expect(await countUnreported()).toBe(3);

  elapsedMs = 25 * hourMs;
  faults(world).set('USER_KEY_USAGE_INFO', { status: errorCodes.ERROR_HTTP_500, times: 1 });
  await expect(report()).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_500 });
  expect(await countUnreported()).toBe(3);
  await report();
  expect((await nextReport()).text).toContain(`Type ${QEV}, id ${keyId}:`);
  // The phone's own key store has no key, so there is no ID.
  expect((await nextReport()).text).toContain(`Type ${KEYSTORE}, id :`);
  expect(await countUnreported()).toBe(0);
});
