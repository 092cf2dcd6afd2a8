import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { applyAccessChanges } from '@simulator/cloud/locks/accessChanges';
import { simulatedWorld } from '@simulator/testing';
import { tolvinLocks } from '../LocalManagerController';

const simulated = simulatedWorld();
const controller = tolvinLocks();
const password = '135790';

function signIn(model: string) {
  const { world } = simulated;
  const lock = world.lock({ model });
  // Commands are signed with the user's key, which must be on this phone.
  const account = world.account('13800000001', { key: 'here' }).addDevices(lock);
  Config.getInstance().setUserInfo(world.signIn(account));
  const { deviceId = '', devId = '' } = lock.cardRow();
  return { lock, card: { lockSn: lock.serial, deviceId, devId } };
}

const calls = () => simulated.world.events.all('call').map(({ title }) => title);

afterEach(clearCache);

test.each([
  ['F8C', 'UserManageNormal', 'DISABLE_KEY'],
  ['Z6R', 'UserManageD6KeyboardBle', 'DISABLE_KEY_J2R'],
])('suspends a key of a %s lock when the lock fetches the command', async (model, Local, call) => {
  const { lock, card } = signIn(model);
  const fob = lock.keys[1]?.id ?? '';
  /** `operatingStatus`: 2 while a suspension is pending. `status`: 1 if the key is suspended. */
  const keyState = async () => {
    const users = await unwrap(controller.getUserList(card));
    const robin = users.find(({ userName }) => userName === 'Robin') ?? { userName: '' };
    const { data } = await unwrap(controller.getUserDetail(card, robin));
    const [key] = data?.nfcs ?? [];
    return [key?.operatingStatus, key?.status];
  };
  const disable = (pwd: string) =>
    unwrap(controller.disableKey(pwd, card.lockSn, fob, undefined, { Local }));

  // The cloud rejects the wrong password with a message for the user.
  await expect(disable('000000')).rejects.toMatchObject({
    code: errorCodes.ERROR_HTTP_SEND_NOTIFY,
  });
  const operatorId = Config.getInstance().getUserId();
  expect(await disable(password)).toEqual({ operatorId });
  expect(calls()).toContain(call);
  expect(await keyState()).toEqual([2, 0]);

  await unwrap(controller.undoRemoteKeyHandle(card, fob));
  expect(await keyState()).toEqual([0, 0]);

  await disable(password);
  applyAccessChanges(lock);
  expect(await keyState()).toEqual([0, 1]);
});

test('sends no command to a lock with an invalid certificate, and does not store the public key', async () => {
  const { world } = simulated;
  const { card } = signIn('Z6R');
  faults(world).set('GET_LOCK_CERT', {
    code: 0,
    data: { devCaCert: '', vkmCaCert: 'a b', vkmSign: '', serverSign: '', pubKey: '04ab' },
  });
  const disable = unwrap(
    controller.disableLockUser(password, card.lockSn, 'Robin', undefined, {
      Local: 'UserManageD6KeyboardBle',
    }),
  );
  await expect(disable).rejects.toMatchObject({
    code: errorCodes.ERR_VKM_CERT_ISSUER_VERIFY_FAILED,
  });
  expect(calls()).not.toContain('DISABLE_LOCK_USER_J2R');
  const settings = new UserSettingDao(Config.getInstance().getAccount());
  expect(await settings.getLockPubkey(card.lockSn)).toBeNull();
});
