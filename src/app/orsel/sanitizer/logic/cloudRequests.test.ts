import { clearCache } from '@orsel/foundation/session/clearCache';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { storage } from '@platform/storage';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { sanitizers } from './SanitizerLocalController';

const simulated = simulatedWorld();
afterEach(clearCache);

test('shares a sanitizer with a person who has never used the app, and ends the sharing', async () => {
  const { world } = simulated;
  const { account, card } = await signInWithSanitizer(world);
  const { sn, deviceModel } = card;

  const share = () => unwrap(sanitizers().addUser(card, '13900000002', '86'));
  const { toUserInfo } = await share();
  // Repeats the request, as after a lost response.
  expect(await share()).toEqual({ toUserInfo });
  const { data } = await unwrap(sanitizers().getUserList(sn, deviceModel));
  // Role 0 is the administrator, 2 a normal user.
  expect(data).toMatchObject([
    { uid: account.userId, role: 0 },
    { uid: toUserInfo.uid, role: 2 },
  ]);

  // A damaged row doesn't hide the others.
  faults(world).set('SANITIZER_USER_LIST', { code: 0, data: [null, ...(data ?? [])], times: 1 });
  expect((await unwrap(sanitizers().getUserList(sn, deviceModel))).data).toEqual(data);

  // Without a user ID, the cloud would remove the signed-in user.
  expect(await sanitizers().deleteUser(sn, deviceModel, undefined)).toHaveProperty('failure');
  await unwrap(sanitizers().deleteUser(sn, deviceModel, toUserInfo.uid));
  expect(world.account('13900000002').devices).toEqual([]);
  expect(account.devices).toHaveLength(1);
});

test('deletes a user who was deleted and added again, even if the first response is still pending', async () => {
  const { world } = simulated;
  const { card } = await signInWithSanitizer(world);
  const { sn, deviceModel } = card;
  const leo = world.account('13800000002');
  const add = () => unwrap(sanitizers().addUser(card, leo.phoneNumber, leo.countryCode));
  const remove = () => unwrap(sanitizers().deleteUser(sn, deviceModel, leo.userId));
  await add();
  faults(world).set('SANITIZER_UNBIND', { delay: 200, times: 1 });
  const first = remove();
  await waitUntil(() => !leo.hasDevice(sn));
  await Promise.all([first, add(), remove()]);
  expect(leo.hasDevice(sn)).toBe(false);
});

test('requests the usage counters until they have been uploaded that day', async () => {
  const { account, card } = await signInWithSanitizer(simulated.world);
  // There is no connection, so the command fails if it is sent.
  const isRequested = async () => 'failure' in (await sanitizers().getDeviceSystemRecord(card));

  expect(await isRequested()).toBe(true);
  const { sn, deviceModel } = card;
  await unwrap(sanitizers().uploadDeviceSystemRecord(sn, deviceModel, 1, 2, 3, 4, 5));
  expect(await isRequested()).toBe(false);
  // The date of the upload is stored for each account. The storage key must not reveal the phone number.
  const keys = await storage.allKeys();
  expect(keys.filter((key) => key.includes(sn))).toHaveLength(1);
  expect(keys.filter((key) => key.includes(account.phoneNumber))).toEqual([]);
});
