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
const hour = 60 * 60 * 1000;
const controller = statistics();

const use = (keyType: number | '') => controller.event(ACTION_KEY, { keyType });
const check = () => unwrap(controller.collectKeyUsageInformation());
const waiting = async () =>
  (await DBUtils.getUserActionHelper().getDataByActionType(ACTION_KEY)).length;
const nextReport = () =>
  simulated.world.events.next('world', ({ title }) => title.includes('use of a phone key'));

afterEach(clearCache);

test('the last use of each key is reported once a day; a failed report is made up for', async () => {
  const { world } = simulated;
  const account = world.account('13800000001');
  await setCurrentUser(world.signIn(account));
  let passed = 0;
  const realNow = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => realNow() + passed);

  await use(QEV);
  const keyId = account.certificates[0]?.keyId;
  expect((await nextReport()).text).toContain(`Type ${QEV}, id ${keyId}:`);
  await check();

  passed = 23 * hour;
  await use(KEYSTORE);
  await use(QEV);
  await use('');
  await check();
  expect(await waiting()).toBe(3);

  passed = 25 * hour;
  faults(world).set('USER_KEY_USAGE_INFO', { status: errorCodes.ERROR_HTTP_500, times: 1 });
  await expect(check()).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_500 });
  expect(await waiting()).toBe(3);
  await check();
  expect((await nextReport()).text).toContain(`Type ${QEV}, id ${keyId}:`);
  // The phone has no key of its own store.
  expect((await nextReport()).text).toContain(`Type ${KEYSTORE}, id :`);
  expect(await waiting()).toBe(0);
});
