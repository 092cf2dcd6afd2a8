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

const atHome = (model?: string) => signInWithLock(simulated.world, model);

test('a new lock takes the user for its administrator once they have typed its code', async () => {
  const { world } = simulated;
  const { account } = await atHome();
  const { binding, deviceId } = getGeneralLock(world.lock({ model: 'W7', isNew: true }));
  const shown = JSON.parse(binding?.getQrText(account) ?? '');
  const code: BindingCode = {
    ...{ tid: shown.tId, deviceId, verifyCode: shown.sms, lockSn: shown.sn, tempKey: shown.key },
  };
  const status = () => unwrap(generalLocks().getBindGeneralLockStatus(deviceId));

  expect(await unwrap(generalLocks().sendBindGeneralLockSMS(code))).toBe(0);
  expect(await status()).toEqual({ status: 0 });
  binding?.typeCode();
  expect(await status()).toMatchObject({ status: 1, deviceInfo: { deviceId, master: true } });
  expect(await describeOutcome(generalLocks().sendBindGeneralLockSMS(code))).toEqual([
    'error',
    DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO_ALREADY_BIND,
    undefined,
  ]);
});

describe('the code with which a lock lets its password be reset', () => {
  const read = (payload: string) => describeOutcome(generalLocks().getResetAdminPwdData(payload));

  test('opens for the administrator', async () => {
    const { generalLock, account } = await atHome();
    expect(await read(buildPasswordResetText(generalLock, account, '314159', 10))).toEqual([
      'finish',
      {
        code: '314159',
        expireTime: 10,
        lockInfo: expect.objectContaining({ sn: generalLock.lock.serial }),
      },
    ]);
  });

  test('opens for nobody else', async () => {
    const { generalLock, account } = await atHome();
    const good = JSON.parse(buildPasswordResetText(generalLock, account, '314159', 10));
    const with_ = (change: object) => read(JSON.stringify({ ...good, ...change }));
    const failed = (type: number) => ['error', type, undefined];

    const {
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD: unreadable,
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_DEVICE_IS_NULL: foreignLock,
      GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_MANAGER_NOT_CURRENT_USER: notAdministrator,
    } = DomainType;
    expect(await with_({ dId: 'another' })).toEqual(failed(foreignLock));
    expect(await with_({ mobile: '8613900000002' })).toEqual(failed(notAdministrator));
    expect(await with_({ data: 'ab'.repeat(16) })).toEqual(failed(unreadable));
    expect(await read('no JSON')).toEqual(failed(unreadable));

    // Another user of the lock, who has written their own number into the code.
    generalLock.people.requireUser(1).flags = 0;
    expect(await with_({})).toEqual(failed(notAdministrator));
  });
});
