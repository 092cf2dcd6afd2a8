/*
 * Checks that key operations recover when the session is missing, expired or stuck. The first
 * group runs two operations at once without a usable session and counts the ticket requests, since
 * each opening of a session asks for one ticket. The second group lets a native call hang and then
 * signs again. Both rely on the session ID in the shared `Config`, which the tests overwrite to
 * force a new opening.
 */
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

type TestUser = Awaited<ReturnType<typeof signInWithLock>>;

afterEach(clearCache);

test.each([
  [
    'after a start without the key service',
    async ({ account, user }: TestUser) => {
      // The key service is unreachable when the app starts.
      clearCache();
      await setCurrentUser(user);
      storeSignedInUser(user, account.certificates[0]);
      // Fails a single ticket request. The check below uses it up, so the operations later in the
      // test can open a session.
      faults(app.world).set('QEV_GET_TICKET', { status: 500, times: 1 });
      // The home screen calls this when it opens.
      expect((await accounts().checkKeyLabelState()).failure).toBeDefined();
    },
  ],
  ['after the session has expired', async () => config.setQevSessionId('ended')],
])('opens the door for a visitor and creates a temporary password %s', async (_, prepare) => {
  const { world } = app;
  const testUser = await signInWithLock(world);
  const { generalLock, card } = testUser;
  // Must run before the requests are counted, because the first case makes a failing ticket
  // request of its own.
  await prepare(testUser);
  const ticketRequests = () =>
    world.events.all('call').filter(({ title }) => title === 'QEV_GET_TICKET');
  const countBefore = ticketRequests().length;

  // Ringing creates the remote unlock task that the next line fetches.
  visits(world).ring(generalLock.lock.serial);
  const { remoteTask } = await unwrap(generalLocks().getGeneralLockRemoteUnlockTask(card));
  const featureEntry = card.featuresProfile?.find(({ Code }) => Code === 'RemoteUnlock');
  const { DEAL } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
  // The lock checks the validity in its own time zone, which must be the phone's.
  generalLock.lock.time.zone = -new Date().getTimezoneOffset() / 60;
  // Temporary passwords can only become valid at :00, :15, :30 or :45.
  const validFrom = timestampToDate(Math.floor(Date.now() / 900_000) * 900_000);
  // `validFrom` is the start of the current quarter hour, e.g. 10:15 at 10:22, so the password is
  // already valid when it is typed below. Running both operations at once tests the sharing:
  // whichever comes second joins the pending opening in `initQEV` or finds the new session ID in
  // `Config`.
  const [, { tempPwd }] = await Promise.all([
    unwrap(
      generalLocks().optNormalRemoteUnlockTask(remoteTask, password, DEAL, featureEntry, card),
    ),
    // Valid for two hours (2), and more than once (0).
    unwrap(generalLocks().generateOTPPwd(card, password, validFrom, 2, 0)),
  ]);
  expect(await unwrap(generalLocks().checkRemoteTaskResult(remoteTask))).toMatchObject({
    closeReason: 0,
  });
  // Types the password on the simulated lock itself, which shows that the lock accepts it and not
  // merely that the cloud issued it.
  expect(typePassword(generalLock.lock, tempPwd)).toBe(true);
  // Both operations share one new session.
  expect(ticketRequests().length - countBefore).toBe(1);
});

/**
 * Never settles, so nothing but a timeout can end a call that waits for it.
 */
const noResponse = new Promise<never>(() => undefined);

test.each([
  [
    'opening a session',
    () => jest.spyOn(PeripheralBleModule, 'initQEV').mockReturnValueOnce(noResponse),
  ],
  [
    'signing data',
    () => jest.spyOn(QEVModule, 'signDataWithUserKey').mockReturnValueOnce(noResponse),
  ],
])('can sign data again after a timeout while %s', async (_, mockTimeout) => {
  const { keyLabel: userKeyLabel = '' } = (await signInWithLock(app.world)).user;
  // Without a session ID, signing has to open a session first. The first case hangs in that step;
  // the second gets past it and hangs in the signing call.
  config.setQevSessionId('');
  const sign = () =>
    fastForward(new QEVManager().signDataWithUserKey({ signData: 'a', userKeyLabel }));
  // The mock answers one call only, so the second `sign()` reaches the simulated service again.
  mockTimeout();
  freezeTime();
  await expect(sign()).rejects.toMatchObject({ code: errorCodes.SOCKET_TIMEOUT_ERROR });
  // After a timeout while opening, this also shows that the failed attempt has left
  // `pendingOpenings`. Otherwise the new call would join it and get the same rejection.
  expect(await sign()).not.toBe('');
});
