import type { RemoteUnlockOutcome } from '@orsel/cloud/api/answers/locks';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { PendingUnlock } from '@orsel/lockfamilies/localmanager/remoteUnlock';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { cardFor } from '@orsel/testing/cardFor';
import { outcomeOf } from '@orsel/testing/outcomeOf';
import { reported } from '@orsel/testing/reported';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { visits } from '@simulator/cloud/Visits';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import type { LookStatus } from './doorMonitoring';
import { GeneralLocalManagerController } from './GeneralLocalManagerController';

const simulated = simulatedWorld();
const controller = () => GeneralLocalManagerController.getInstance();
const password = '246810';

afterEach(clearCache);

async function atHome(model?: string) {
  const robin = robinAtHome(simulated.world, model);
  return { ...robin, card: await cardFor(robin.user, robin.home.deviceId) };
}

describe('a visitor', () => {
  const { DEAL, ANSWER, REFUSE } = remoteOperations.REMOTE_UNLOCK_TASK_OPEN_STATUS;
  const {
    LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK: OPENING,
    LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK: REFUSAL,
    LOCAL_MANAGER_OPT_VIDEO_ANSWER_UNLICK_TASK: CALL,
  } = DomainType;
  const {
    ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: closed,
    ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: mistyped,
  } = errorCodes;

  test.each([
    ['is let in', 'plain', DEAL, password, OPENING, { code: closed, closeReason: 0 }],
    ['stays outside', 'plain', DEAL, '000000', OPENING, { code: closed, closeReason: 106 }],
    ['is refused', 'photo', REFUSE, '', REFUSAL, { code: closed, closeReason: 1 }],
    ['is talked to', 'video', ANSWER, '', CALL, { code: 0 }],
    ['waits for another try', 'video', DEAL, '000000', OPENING, { code: mistyped }],
  ] as const)('%s (%s)', async (_, way, operation, typed, type, outcome) => {
    const { home, card } = await atHome();
    const { tid } = visits(simulated.world).ring(home.lock.serial, way);
    const { remoteTask } = await reported<{ remoteTask: PendingUnlock }>((to) =>
      controller().getGeneralLockRemoteUnlockTask(to, card),
    );
    expect(remoteTask).toMatchObject({ tid });
    const entry = card.featuresProfile?.find(({ Code }) => Code === 'RemoteUnlock');
    const answer = await outcomeOf((to) =>
      controller().optVideoRemoteUnlockTask(to, remoteTask, typed, operation, entry, card),
    );
    expect(answer).toMatchObject(['finish', type, { resultCode: 0 }]);
    const result = reported<RemoteUnlockOutcome>((to) =>
      controller().checkRemoteTaskResult(to, remoteTask),
    );
    expect(await result).toMatchObject(outcome);
  });

  test('is known by the lock alone, and locks of other protocols get no answer', async () => {
    const { home, card } = await atHome();
    expect(await controller().getRemoteUnlockTaskExist(home.deviceId)).toMatchObject({
      remoteTask: null,
      keySn: expect.stringMatching(/^[0-9A-F]{16}$/i),
    });
    visits(simulated.world).ring(home.lock.serial);
    const found = await controller().getRemoteUnlockTaskExist(home.deviceId);
    expect(found?.remoteTask?.lockSn).toBe(home.lock.serial);
    const answer = await outcomeOf((to) =>
      controller().optNormalRemoteUnlockTask(
        to,
        found?.remoteTask ?? null,
        password,
        DEAL,
        { Local: 'RemoteUnlockNormal' },
        card,
      ),
    );
    expect(answer).toEqual(['finish', OPENING, null]);
  });
});

describe('watching the door', () => {
  const type = DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK;
  const { REMOTE_OUTLOOK_LOCK_LIGHT_ON: LIGHT, LOCK_JOINED_ROOM } =
    remoteOperations.REMOTE_LOOK_OUTSIDE_CMD;

  test('begins when the lock has joined, and ends for the next one who wants to see', async () => {
    const { card } = await atHome();
    const request = () => outcomeOf((to) => controller().reqRemoteVideoLook(to, card));
    const { tid } = await reported<{ tid: string }>((to) =>
      controller().reqRemoteVideoLook(to, card),
    );
    const status = () =>
      reported<LookStatus>((to) => controller().getRemoteVideoLookStatus(to, card, tid));
    expect([await status(), await status()]).toEqual([undefined, undefined]);
    expect(await status()).toEqual({
      code: LOCK_JOINED_ROOM,
      voiceNetToken: expect.any(String),
      channelName: expect.stringMatching(/^[0-9A-F]{64}$/),
    });
    await reported((to) => controller().toggleFillLight(to, tid, LIGHT));
    expect(await status()).toEqual({ code: LIGHT });

    expect(await request()).toEqual(['error', type, 12014]);
    expect(await controller().getRemoteVideoTask(null, card)).toBe('12014');
    await reported((to) => controller().closeRemoteVideoLook(to, tid));
    expect(await request()).toMatchObject(['finish', type, { tid: expect.any(String) }]);
  });

  test('needs the lock awake', async () => {
    const { home, card } = await atHome('W7');
    home.status = { online: 0 };
    const asleep = ['finish', DomainType.OPEN_KEEPALIVE_NOT_ONLINE, 2];
    expect(await outcomeOf((to) => controller().reqRemoteVideoLook(to, card))).toEqual(asleep);
    expect(await controller().getRemoteVideoTask(null, card)).toBeUndefined();
  });
});

describe('a temporary password', () => {
  const now = () => timestampToDate(Math.floor(Date.now() / 900_000) * 900_000);

  test.each([password, ''])('opens the lock, made with "%s"', async (own) => {
    const { home, card } = await atHome();
    home.lock.time.zone = -new Date().getTimezoneOffset() / 60;
    if (!own) {
      home.people.setPassword(home.people.userWithId(1), undefined);
    }
    const { tempPwd } = await reported<TempPwdRow>((to) =>
      controller().generateOTPPwd(to, card, own, now(), 2, 0),
    );
    expect([typePassword(home.lock, tempPwd), typePassword(home.lock, '123456789012')]).toEqual([
      true,
      false,
    ]);
    const [row] = await reported<TempPwdRow[]>((to) =>
      controller().getTempPwdHistory(to, card.lockSn),
    );
    const masked = `${tempPwd.slice(0, 3)}*****${tempPwd.slice(-4)}`;
    expect(row).toMatchObject({ tempPwd: masked, inputPwd: own !== '', randomB: 0 });
    const whole = reported((to) =>
      controller().openCompletePassword(to, row as TempPwdRow, own, card),
    );
    expect(await whole).toBe(tempPwd);
  });

  test('of the web page leaves no trace, and can be made again from its parts', async () => {
    const { card } = await atHome();
    const page = () =>
      reported<{ tempPwd: string; randomB: number; c: number; d: number; e: string }>((to) =>
        controller().h5GenerateOTPPwd(to, card, password, now(), 2, 1),
      );
    const { tempPwd, randomB, c, d, e } = await page();
    const recipe = { managerPwd: password, counter: c, randomB, duration: d, extend: e };
    const again = reported((to) => controller().h5OpenCompletePassword(to, recipe, card));
    expect(await again).toBe(tempPwd);
    const history = reported((to) => controller().getTempPwdHistory(to, card.lockSn));
    expect(await history).toEqual([]);
  });
});
