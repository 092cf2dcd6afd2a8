/*
 * Drives generalLocks() against a simulated lock for three things that happen at a door: answering
 * a visitor, watching through the camera and opening with a temporary password. Each test signs in
 * through atHome, causes an event in the simulated world, such as a ring or typed digits, and
 * compares what the app reports with what the lock did. The order of calls matters, because a
 * visit must exist before it can be answered and a monitoring task blocks the next one until it is
 * stopped.
 */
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
/**
 * No test sets this password on the lock, so it must equal the one that signInWithLock gives the
 * user. The rows with 000000 rely on it being different.
 */
const password = '246810';

afterEach(clearCache);

const atHome = (model?: string) => signInWithLock(simulated.world, model);

describe('a visitor', () => {
  const { DEAL, ANSWER, REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
  const {
    ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: closed,
    ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: mistyped,
  } = errorCodes;

  // Columns are the title, the way of ringing, the operation, the typed password and the expected
  // result. The same wrong password 000000 closes a plain visit with reason 106, but leaves a
  // video visit open with the mistyped code and no reason.
  test.each([
    ['is let in', 'plain', DEAL, password, { code: closed, closeReason: 0 }],
    ['stays outside', 'plain', DEAL, '000000', { code: closed, closeReason: 106 }],
    ['is refused', 'photo', REFUSE, '', { code: closed, closeReason: 1 }],
    ['is talked to', 'video', ANSWER, '', { code: 0 }],
    ['waits for another try', 'video', DEAL, '000000', { code: mistyped }],
  ] as const)('%s (%s)', async (_, way, operation, typed, outcome) => {
    const { generalLock, card } = await atHome();
    const { tid } = visits(simulated.world).ring(generalLock.lock.serial, way);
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
    // Code 0 only means that the operation was delivered. It is expected even for the wrong
    // password, so the real outcome has to be read with checkRemoteTaskResult.
    expect(await unwrap(answer)).toMatchObject({ resultCode: 0 });
    expect(await unwrap(generalLocks().checkRemoteTaskResult(remoteTask))).toMatchObject(outcome);
  });

  test('is known by the lock alone, and locks of other protocols get no answer', async () => {
    const { generalLock, card } = await atHome();
    // Before anybody rings there is no task, but the answer still carries keySn, which is 16 hex
    // digits.
    expect(await generalLocks().getRemoteUnlockTaskExist(generalLock.deviceId)).toMatchObject({
      remoteTask: null,
      keySn: expect.stringMatching(/^[0-9A-F]{16}$/i),
    });
    visits(simulated.world).ring(generalLock.lock.serial);
    const found = await generalLocks().getRemoteUnlockTaskExist(generalLock.deviceId);
    expect(found?.remoteTask?.lockSn).toBe(generalLock.lock.serial);
    // This entry names its protocol under Local, unlike the one from the card's profile. The call
    // then finishes with null instead of failing.
    const answer = await describeOutcome(
      generalLocks().optNormalRemoteUnlockTask(
        found?.remoteTask ?? null,
        password,
        DEAL,
        { Local: 'RemoteUnlockNormal' },
        card,
      ),
    );
    expect(answer).toEqual(['finish', null]);
  });
});

describe('watching the door', () => {
  const type = DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK;
  const {
    REMOTE_OUTLOOK_LOCK_LIGHT_ON: LIGHT,
    LOCK_JOINED_ROOM,
    APP_CANCEL,
  } = remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

  test('begins when the lock has joined, and ends for the next one who wants to see', async () => {
    const { card } = await atHome();
    // A function, so that each use sends a new request. A rejection becomes a value that can be
    // compared.
    const request = () => describeOutcome(generalLocks().reqRemoteVideoLook(card));
    const { tid } = await unwrap(generalLocks().reqRemoteVideoLook(card));
    const status = () => unwrap(generalLocks().getRemoteVideoLookStatus(card, tid));
    // The polls run one after the other, and the lock has joined only at the third. Another status
    // call before this line would shift the expected results.
    expect([await status(), await status()]).toEqual([undefined, undefined]);
    // The channel name is added on the phone, and only for LOCK_JOINED_ROOM. The status after the
    // light command therefore has nothing but its code.
    expect(await status()).toEqual({
      code: LOCK_JOINED_ROOM,
      voiceNetToken: expect.any(String),
      channelName: expect.stringMatching(/^[0-9A-F]{64}$/),
    });
    await unwrap(generalLocks().toggleFillLight(tid, LIGHT));
    expect(await status()).toEqual({ code: LIGHT });

    // Another phone knows nothing of it.
    currentUserSettings().setLookOutsideTaskId('');
    // With no stored ID, startMonitoring has nothing to stop, so the first task is still active in
    // the cloud and the new request is turned down.
    expect(await request()).toEqual(['error', type, 12014]);
    await unwrap(generalLocks().closeRemoteVideoLook(tid));
    const next = await unwrap(generalLocks().reqRemoteVideoLook(card));
    // The phone still knows which one is open when it hears once more that the first is over.
    await unwrap(generalLocks().closeRemoteVideoLook(tid));
    // clearMonitorTaskId compares the stored ID with that of the stopped task. They differ here,
    // so the newer ID survives.
    expect(await currentUserSettings().getLookOutsideTaskId()).toBe(next.tid);
    const user = signedInUser();
    // The signature covers the same values in the same order as in sendMonitorCommand: task ID,
    // user ID, command.
    const sign = await user.sign('UTF-8', next.tid, user.userId, APP_CANCEL);
    const byPage = { tid: next.tid, cmd: APP_CANCEL, sign };
    await unwrap(generalLocks().callCloseRemoteVideoLookApi(byPage));
    expect(await currentUserSettings().getLookOutsideTaskId()).toBe('');
  });

  test('needs the lock awake', async () => {
    const { generalLock, card } = await atHome('W7');
    generalLock.status = { online: 0 };
    const asleep = { requestType: DomainType.OPEN_KEEPALIVE_NOT_ONLINE, data: 2 };
    // requireKeepAlive runs before startMonitoring sends its request, so this failure leaves no
    // new task behind.
    expect((await generalLocks().reqRemoteVideoLook(card)).failure).toMatchObject(asleep);
  });
});

describe('a temporary password', () => {
  // Rounds down to a full quarter of an hour, which is 900,000 ms. For example, 10:07 becomes
  // 10:00.
  const now = () => timestampToDate(Math.floor(Date.now() / 900_000) * 900_000);

  test.each([password, ''])('opens the lock, made with "%s"', async (own) => {
    const { generalLock, card } = await atHome();
    // getTimezoneOffset returns minutes with the opposite sign: two hours ahead of UTC is -120,
    // which becomes 2 here.
    generalLock.lock.time.zone = -new Date().getTimezoneOffset() / 60;
    if (!own) {
      // For the run without a password, the lock's user must have none either, so that both sides
      // start from the same input.
      generalLock.people.setPassword(generalLock.people.requireUser(1), undefined);
    }
    const { tempPwd } = await unwrap(generalLocks().generateOTPPwd(card, own, now(), 2, 0));
    // The second attempt shows that the lock doesn't simply accept any twelve digits.
    expect([
      typePassword(generalLock.lock, tempPwd),
      typePassword(generalLock.lock, '123456789012'),
    ]).toEqual([true, false]);
    const [row] = await unwrap(generalLocks().getTempPwdHistory(card.lockSn));
    // Keeps the first three and the last four digits. For example, 123456789012 would become
    // 123*****9012.
    const masked = `${tempPwd.slice(0, 3)}*****${tempPwd.slice(-4)}`;
    expect(row).toMatchObject({ tempPwd: masked, inputPwd: own !== '', randomB: 0 });
    // The row holds only the masked form, so the full password has to be worked out again from the
    // row, the user's own password and the card.
    const whole = unwrap(generalLocks().openCompletePassword(row as TempPwdRow, own, card));
    expect(await whole).toBe(tempPwd);
  });

  test('of the web page leaves no trace, and can be made again from its parts', async () => {
    const { card } = await atHome();
    const page = generalLocks().h5GenerateOTPPwd(card, password, now(), 2, 1);
    const { tempPwd, randomB, c, d, e } = await unwrap(page);
    // Takes the values that the first call returned, not the arguments it was given.
    const recipe = { managerPwd: password, counter: c, randomB, duration: d, extend: e };
    const again = unwrap(generalLocks().h5OpenCompletePassword(recipe, card));
    expect(await again).toBe(tempPwd);
    // Unlike generateOTPPwd above, the call for the page must not add a row.
    const history = unwrap(generalLocks().getTempPwdHistory(card.lockSn));
    expect(await history).toEqual([]);
  });
});
