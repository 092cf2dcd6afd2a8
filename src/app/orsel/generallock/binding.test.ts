/*
 * Checks the two QR codes that a simulated lock can show: one to bind a new lock, the other to
 * reset the administrator's password. Each test takes the code's text from the simulator, passes
 * its content to generalLocks() and compares the outcome, with failures turned into values by
 * describeOutcome.
 */
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { buildPasswordResetText } from '@simulator/devices/general/buildPasswordResetText';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import { simulatedWorld } from '@simulator/testing';
import type { BindingCode } from './binding';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();

afterEach(clearCache);

const setUp = (model?: string) => signInWithLock(simulated.world, model);

test('binds a new lock after the user has entered the code on the lock', async () => {
  const { world } = simulated;
  const { account } = await setUp();
  const { binding, deviceId } = getGeneralLock(world.lock({ model: 'W7', isNew: true }));
  const shown = JSON.parse(binding?.getQrText(account) ?? '');
  // The code uses shorter names for its fields, which are mapped here. The device ID is taken from
  // the simulated lock.
  const code: BindingCode = {
    tid: shown.tId,
    deviceId,
    verifyCode: shown.sms,
    lockSn: shown.sn,
    tempKey: shown.key,
  };
  const status = () => unwrap(generalLocks().getBindGeneralLockStatus(deviceId));

  // Result 0 means that the data was submitted. The lock is bound only after enterCode, as the two
  // status checks show.
  expect(await unwrap(generalLocks().sendBindGeneralLockSMS(code))).toBe(0);
  expect(await status()).toEqual({ status: 0 });
  binding?.enterCode();
  expect(await status()).toMatchObject({ status: 1, deviceInfo: { deviceId, master: true } });
  // sendBindInfo looks for the device ID among the stored cards before it contacts the cloud, so
  // the same code fails once the lock is bound.
  expect(await describeOutcome(generalLocks().sendBindGeneralLockSMS(code))).toEqual([
    'error',
    DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO_ALREADY_BIND,
    undefined,
  ]);
});

describe("QR code to reset the administrator's password", () => {
  const read = (payload: string) => describeOutcome(generalLocks().getResetAdminPwdData(payload));

  test('is accepted for the administrator', async () => {
    const { generalLock, account } = await setUp();
    expect(await read(buildPasswordResetText(generalLock, account, '314159', 10))).toEqual([
      'finish',
      {
        code: '314159',
        expireTime: 10,
        lockInfo: expect.objectContaining({ sn: generalLock.lock.serial }),
      },
    ]);
  });

  test('is rejected if it is damaged or belongs to another user or lock', async () => {
    const { generalLock, account } = await setUp();
    const good = JSON.parse(buildPasswordResetText(generalLock, account, '314159', 10));
    // Replaces single fields of a valid code, so that each case fails for one reason only.
    const readWith = (change: object) => read(JSON.stringify({ ...good, ...change }));
    const failed = (type: number) => ['error', type, undefined];

    const {
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD: unreadable,
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_DEVICE_IS_NULL: foreignLock,
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_MANAGER_NOT_CURRENT_USER: notAdministrator,
    } = DomainType;
    // readPasswordReset checks the device, then the phone number, then the encrypted data. Each of
    // these three cases passes the checks before its own.
    expect(await readWith({ dId: 'another' })).toEqual(failed(foreignLock));
    expect(await readWith({ mobile: '8613900000002' })).toEqual(failed(notAdministrator));
    // These 32 hex digits are 16 bytes, a full AES block, but they don't decrypt to text with the
    // expected marker.
    expect(await readWith({ data: 'ab'.repeat(16) })).toEqual(failed(unreadable));
    // Parsing itself must fail here. An object without a device ID would be reported as a foreign
    // lock instead.
    expect(await read('no JSON')).toEqual(failed(unreadable));

    // Without flags, the signed-in user isn't an administrator. The phone number in the code still matches.
    generalLock.people.requireUser(1).flags = 0;
    expect(await readWith({})).toEqual(failed(notAdministrator));
  });
});
