import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { visits } from '@simulator/cloud/Visits';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';
import { signedInUser } from './shared/signedInUser';

const simulated = simulatedWorld();
const password = '246810';

afterEach(clearCache);

const setUp = (model?: string) => signInWithLock(simulated.world, model);

describe('visitors', () => {
  const { DEAL, ANSWER, REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
  const {
    ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: closed,
    ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: mistyped,
  } = errorCodes;

  // Columns: what happens to the visitor, kind of request, answer, typed password, result from the cloud.
  // The cloud reports every closed request with an error code, even if the door was opened. `closeReason`: 0
  // opened, 1 refused, 106 wrong password.
  test.each([
    ['let in', 'plain', DEAL, password, { code: closed, closeReason: 0 }],
    [
      'kept out after a wrong password',
      'plain',
      DEAL,
      '000000',
      { code: closed, closeReason: 106 },
    ],
    ['refused', 'photo', REFUSE, '', { code: closed, closeReason: 1 }],
    ['answered without unlocking', 'video', ANSWER, '', { code: 0 }],
    // A video call continues after a wrong password, so that the user can try again.
    ['left waiting after a wrong password', 'video', DEAL, '000000', { code: mistyped }],
  ] as const)('are %s (%s)', async (_, ringType, operation, typed, outcome) => {
    const { generalLock, card } = await setUp();
    const { tid } = visits(simulated.world).ring(generalLock.lock.serial, ringType);
    const { remoteTask } = await unwrap(generalLocks().getGeneralLockRemoteUnlockTask(card));
    expect(remoteTask).toMatchObject({ tid });
    const entry = card.featuresProfile?.find(({ Code }) => Code === 'RemoteUnlock');
    const answer = generalLocks().optNormalRemoteUnlockTask(
      remoteTask,
      typed,
      operation,
      entry,
      card,
    );
    expect(await unwrap(answer)).toMatchObject({ resultCode: 0 });
    expect(await unwrap(generalLocks().checkRemoteTaskResult(remoteTask))).toMatchObject(outcome);
  });

  test('finds a visitor by device ID, and sends no answer if the lock uses the Tolvin protocol', async () => {
    const { generalLock, card } = await setUp();
    expect(await generalLocks().getRemoteUnlockTaskExist(generalLock.deviceId)).toMatchObject({
      remoteTask: null,
      keySn: expect.stringMatching(/^[0-9A-F]{16}$/i),
    });
    visits(simulated.world).ring(generalLock.lock.serial);
    const found = await generalLocks().getRemoteUnlockTaskExist(generalLock.deviceId);
    expect(found?.remoteTask?.lockSn).toBe(generalLock.lock.serial);
    const answer = await describeOutcome(
      generalLocks().optNormalRemoteUnlockTask(
        found?.remoteTask ?? null,
        password,
        DEAL,
        // The protocol of Tolvin locks.
        { Local: 'RemoteUnlockNormal' },
        card,
      ),
    );
    expect(answer).toEqual(['finish', null]);
  });
});

describe('monitoring the door', () => {
  const type = DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK;
  const {
    REMOTE_OUTLOOK_LOCK_LIGHT_ON: LIGHT,
    LOCK_JOINED_ROOM,
    APP_CANCEL,
  } = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

  test('returns the video channel once the lock has joined it, and rejects a second phone', async () => {
    const { card } = await setUp();
    const request = () => describeOutcome(generalLocks().reqRemoteVideoLook(card));
    const { tid } = await unwrap(generalLocks().reqRemoteVideoLook(card));
    const status = () => unwrap(generalLocks().getRemoteVideoLookStatus(card, tid));
    // The simulated lock joins after two status requests.
    expect([await status(), await status()]).toEqual([undefined, undefined]);
    expect(await status()).toEqual({
      code: LOCK_JOINED_ROOM,
      voiceNetToken: expect.any(String),
      channelName: expect.stringMatching(/^[0-9A-F]{64}$/),
    });
    await unwrap(generalLocks().toggleFillLight(tid, LIGHT));
    expect(await status()).toEqual({ code: LIGHT });

    // Simulates another phone, which doesn't know the running task.
    currentUserSettings().setLookOutsideTaskId('');
    // 12014: another user is watching.
    expect(await request()).toEqual(['error', type, 12014]);
    await unwrap(generalLocks().closeRemoteVideoLook(tid));
    const next = await unwrap(generalLocks().reqRemoteVideoLook(card));
    // Stopping the first task again must not clear the ID of the new one.
    await unwrap(generalLocks().closeRemoteVideoLook(tid));
    expect(await currentUserSettings().getLookOutsideTaskId()).toBe(next.tid);
    const user = signedInUser();
    const sign = await user.sign('UTF-8', next.tid, user.userId, APP_CANCEL);
    const stopCommand = { tid: next.tid, cmd: APP_CANCEL, sign };
    await unwrap(generalLocks().callCloseRemoteVideoLookApi(stopCommand));
    expect(await currentUserSettings().getLookOutsideTaskId()).toBe('');
  });

  test('fails while the lock is asleep', async () => {
    const { generalLock, card } = await setUp('W7');
    generalLock.status = { online: 0 };
    // `data` is the version of the lock's remote settings, which determines the error message.
    const asleep = { requestType: DomainType.OPEN_KEEPALIVE_NOT_ONLINE, data: 2 };
    expect((await generalLocks().reqRemoteVideoLook(card)).failure).toMatchObject(asleep);
  });
});

describe('temporary passwords', () => {
  /** The start of the current quarter of an hour, because locks count time in these steps. */
  const startTime = () => timestampToDate(Math.floor(Date.now() / 900_000) * 900_000);

  test.each([password, ''])(
    'open the lock, whether or not the user has a password ("%s")',
    async (userPassword) => {
      const { generalLock, card } = await setUp();
      generalLock.lock.time.zone = -new Date().getTimezoneOffset() / 60;
      if (!userPassword) {
        generalLock.people.setPassword(generalLock.people.requireUser(1), undefined);
      }
      // Valid for two hours, for any number of times.
      const { tempPwd } = await unwrap(
        generalLocks().generateOTPPwd(card, userPassword, startTime(), 2, 0),
      );
      expect([
        typePassword(generalLock.lock, tempPwd),
        typePassword(generalLock.lock, '123456789012'),
      ]).toEqual([true, false]);
      const [row] = await unwrap(generalLocks().getTempPwdHistory(card.lockSn));
      const masked = `${tempPwd.slice(0, 3)}*****${tempPwd.slice(-4)}`;
      expect(row).toMatchObject({ tempPwd: masked, inputPwd: userPassword !== '', randomB: 0 });
      const revealed = unwrap(
        generalLocks().openCompletePassword(row as TempPwdRow, userPassword, card),
      );
      expect(await revealed).toBe(tempPwd);
    },
  );

  test('created for a web page are not stored, but can be computed again', async () => {
    const { card } = await setUp();
    const created = generalLocks().h5GenerateOTPPwd(card, password, startTime(), 2, 1);
    const { tempPwd, randomB, c: counter, d: duration, e: extend } = await unwrap(created);
    const params = { managerPwd: password, counter, randomB, duration, extend };
    const again = unwrap(generalLocks().h5OpenCompletePassword(params, card));
    expect(await again).toBe(tempPwd);
    const history = unwrap(generalLocks().getTempPwdHistory(card.lockSn));
    expect(await history).toEqual([]);
  });

  test('created for two guests on a web page open the lock for both', async () => {
    const { generalLock, card } = await setUp();
    generalLock.lock.time.zone = -new Date().getTimezoneOffset() / 60;
    const start = startTime();
    for (const _ of ['first guest', 'second guest']) {
      // Valid for two hours, but only once.
      const created = generalLocks().h5GenerateOTPPwd(card, password, start, 2, 1);
      expect(typePassword(generalLock.lock, (await unwrap(created)).tempPwd)).toBe(true);
    }
  });
});
