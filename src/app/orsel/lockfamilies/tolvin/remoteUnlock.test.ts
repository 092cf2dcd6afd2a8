import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks as constants } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import type { Lock } from '@simulator/devices/lock/Lock';
import { simulatedWorld } from '@simulator/testing';
import { tolvinLocks } from '../LocalManagerController';
import type { PendingUnlock } from './remoteUnlock';

const simulated = simulatedWorld();
const controller = tolvinLocks();

function signIn(...locks: Lock[]) {
  const { world } = simulated;
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(...locks);
  Config.getInstance().setUserInfo(world.signIn(account));
}

/** Uses the serial number in lowercase, which must find the request as well. */
const findTask = (lock: Lock, deviceId = '') =>
  unwrap(controller.getRemoteUnlockTask({ lockSn: lock.serial.toLowerCase(), deviceId }));

const fetchOutcome = (task: PendingUnlock | null) => unwrap(controller.checkRemoteTaskResult(task));

const calls = () => simulated.world.events.all('call').map(({ title }) => title);

afterEach(clearCache);

const taskClosed = errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED;

test.each([
  ['F8C', 'RemoteUnlockNormal', 'OPT_REMOTE_UNLOCK_TASK', 'OPT_CANCEL_REMOTE_UNLOCK_TASK'],
  ['Z6R', 'RemoteUnlockD6KeyboardBle', 'OPT_REMOTE_UNLOCK_TASK_VKM', 'OPT_REMOTE_UNLOCK_TASK_VKM'],
  ['H6R', 'RemoteUnlockKeyboardSoftAP', 'OPT_REMOTE_UNLOCK_TASK_VKM', 'OPT_REMOTE_UNLOCK_TASK_VKM'],
  ['P9R', 'RemoteUnlockD6ScanQR', 'OPT_REMOTE_UNLOCK_TASK_VKM', 'OPT_REMOTE_UNLOCK_TASK_VKM'],
])('lets in or refuses a visitor at the %s lock (%s)', async (model, Local, openCall, denyCall) => {
  const { world } = simulated;
  const lock = world.lock({ model });
  signIn(lock);

  // The correct password, a wrong one, and one with fewer than six digits, which means a refusal.
  for (const [password, call, closeReason] of [
    ['135790', openCall, 0],
    ['000000', openCall, 106],
    ['1357', denyCall, 1],
  ] as const) {
    visits(world).ring(lock.serial);
    const task = await findTask(lock);
    // 0: nobody has answered yet.
    expect(await fetchOutcome(task)).toMatchObject({ code: 0 });
    const answer = (pwd = password) =>
      unwrap(controller.optNormalRemoteUnlockTask(task, pwd, undefined, { Local }));
    expect(await answer()).toMatchObject({ resultCode: 0 });
    expect(calls().at(-1)).toBe(call);
    // Simulates a retry after a lost response.
    expect(await answer()).toMatchObject({ resultCode: 0 });
    // The user can't change the answer afterwards.
    const otherPassword = closeReason === 1 ? '135790' : '1357';
    expect(await answer(otherPassword)).toMatchObject({ resultCode: taskClosed });
    expect(await fetchOutcome(task)).toMatchObject({
      code: taskClosed,
      closeReason,
      userName: 'Robin',
    });
  }
});

test('cannot answer if the protocol is unknown, the phone has no key, or the cloud fails', async () => {
  const { world } = simulated;
  const lock = world.lock();
  signIn(lock);
  visits(world).ring(lock.serial);
  const task = await findTask(lock);
  const before = calls();
  // None of these entries contains a protocol of Tolvin locks.
  for (const entry of [undefined, {}, { Local: 'RemoteUnlockGeneralScanQR' }]) {
    const answer = unwrap(controller.optNormalRemoteUnlockTask(task, '135790', undefined, entry));
    expect(await answer).toBeNull();
  }
  const normal = { Local: 'RemoteUnlockNormal' };
  // The simulated phone has no key of this type.
  const { KEYSTORE } = constants.USE_LOCAL_KEY_TYPE;
  const withoutKey = controller.optNormalRemoteUnlockTask(task, '135790', KEYSTORE, normal);
  await expect(unwrap(withoutKey)).rejects.toMatchObject({
    displayMessage: strings('common.bleUnlockNoKeyTip'),
  });
  expect(calls()).toEqual(before);

  faults(world).set('OPT_CANCEL_REMOTE_UNLOCK_TASK', { status: 500 });
  const refusal = unwrap(controller.optNormalRemoteUnlockTask(task, '', undefined, normal));
  await expect(refusal).rejects.toMatchObject({ code: 500 });
});

test('finds the request for the right lock, and the channel of its video call', async () => {
  const { world } = simulated;
  const [frontDoor, backDoor] = [world.lock({ model: 'F8C' }), world.lock({ model: 'D9' })];
  const general = world.lock({ model: 'H1R' });
  signIn(backDoor, general, frontDoor);
  const { deviceId = '' } = general.cardRow();
  const ring = (lock: Lock, ringType?: Visit['ringType']) =>
    visits(world).ring(lock.serial, ringType);

  ring(backDoor);
  const video = ring(general, 'video');
  expect(await findTask(frontDoor, frontDoor.cardRow().deviceId)).toBeNull();
  expect(await findTask(general, deviceId)).toMatchObject({
    tid: video.tid,
    channelName: expect.stringMatching(/^[0-9A-F]{64}$/),
  });
  const { tid } = ring(frontDoor, 'photo');
  expect(await findTask(frontDoor)).toMatchObject({
    tid,
    imageUrl: expect.stringContaining('http'),
  });
});
