import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { storeSignedInUser } from '@orsel/testing/storeSignedInUser';
import { unwrap } from '@orsel/testing/unwrap';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { QEVModule } from '@platform/native/QEVModule';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { accounts } from '../account/AccountController';
import { QEVManager } from './QEVManager';

const app = simulatedWorld();
const password = '246810';
const config = Config.getInstance();

type Robin = Awaited<ReturnType<typeof signInWithLock>>;

afterEach(clearCache);

test.each([
  [
    'the app has started without the key service',
    async ({ account, user }: Robin) => {
      clearCache();
      await setCurrentUser(user);
      storeSignedInUser(user, account.certificates[0]);
      faults(app.world).set('QEV_GET_TICKET', { status: 500, times: 1 });
      expect((await accounts().checkKeyLabelState()).failure).toBeDefined();
    },
  ],
  ['the service has ended the session', async () => config.setQevSessionId('ended')],
])('%s: a visitor is let in all the same, and a guest gets a password', async (_, happen) => {
  const { world } = app;
  const robin = await signInWithLock(world);
  const { generalLock, card } = robin;
  await happen(robin);
  const tickets = () => world.events.all('call').filter(({ title }) => title === 'QEV_GET_TICKET');
  const before = tickets().length;

  visits(world).ring(generalLock.lock.serial);
  const { remoteTask } = await unwrap(generalLocks().getGeneralLockRemoteUnlockTask(card));
  const entry = card.featuresProfile?.find(({ Code }) => Code === 'RemoteUnlock');
  const { DEAL } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
  generalLock.lock.time.zone = -new Date().getTimezoneOffset() / 60;
  const now = timestampToDate(Math.floor(Date.now() / 900_000) * 900_000);
  const [, { tempPwd }] = await Promise.all([
    unwrap(generalLocks().optNormalRemoteUnlockTask(remoteTask, password, DEAL, entry, card)),
    unwrap(generalLocks().generateOTPPwd(card, password, now, 2, 0)),
  ]);
  expect(await unwrap(generalLocks().checkRemoteTaskResult(remoteTask))).toMatchObject({
    closeReason: 0,
  });
  expect(typePassword(generalLock.lock, tempPwd)).toBe(true);
  expect(tickets().length - before).toBe(1);
});

const silence = new Promise<never>(() => undefined);

test.each([
  ['opening it', () => jest.spyOn(PeripheralBleModule, 'initQEV').mockReturnValueOnce(silence)],
  ['a signature', () => jest.spyOn(QEVModule, 'signDataWithUserKey').mockReturnValueOnce(silence)],
])('the key service never answers %s: that ends, and the next time it works', async (_, fail) => {
  const { keyLabel: userKeyLabel = '' } = (await signInWithLock(app.world)).user;
  config.setQevSessionId('');
  const sign = () =>
    fastForward(new QEVManager().signDataWithUserKey({ signData: 'a', userKeyLabel }));
  fail();
  freezeTime();
  await expect(sign()).rejects.toMatchObject({ code: errorCodes.SOCKET_TIMEOUT_ERROR });
  expect(await sign()).not.toBe('');
});
