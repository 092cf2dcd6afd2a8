/*
 * Checks against a simulated cloud how a sanitizer's users are added, listed and removed, and when
 * its run record is requested. The first test builds each step on the one before: the shared user
 * appears in the list, the list is answered once more with a damaged row, and the same user is
 * then removed.
 */
import { clearCache } from '@orsel/foundation/session/clearCache';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { storage } from '@platform/storage';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { sanitizers } from './SanitizerLocalController';

const simulated = simulatedWorld();
afterEach(clearCache);

test('a sanitizer is shared with somebody who never used the app, and taken back', async () => {
  const { world } = simulated;
  const { account, card } = await signInWithSanitizer(world);
  const { sn, deviceModel } = card;

  const share = () => unwrap(sanitizers().addUser(card, '13900000002', '86'));
  const { toUserInfo } = await share();
  // As after an answer that was lost.
  expect(await share()).toEqual({ toUserInfo });
  const { data } = await unwrap(sanitizers().getUserList(sn, deviceModel));
  // For arrays, `toMatchObject` compares the length too, so the repeated share must not have added
  // a second row for the same user.
  expect(data).toMatchObject([
    { uid: account.userId, role: 0 },
    { uid: toUserInfo.uid, role: 2 },
  ]);

  // One damaged row costs no other.
  faults(world).set('SANITIZER_USER_LIST', { code: 0, data: [null, ...(data ?? [])], times: 1 });
  expect((await unwrap(sanitizers().getUserList(sn, deviceModel))).data).toEqual(data);

  // A row that has lost its id must not cost the owner their sanitizer.
  expect(await sanitizers().deleteUser(sn, deviceModel, undefined)).toHaveProperty('failure');
  await unwrap(sanitizers().deleteUser(sn, deviceModel, toUserInfo.uid));
  // Removing the guest must empty the guest's own device list and leave the owner's one device in
  // place.
  expect(world.account('13900000002').devices).toEqual([]);
  expect(account.devices).toHaveLength(1);
});

test('the run record is asked for until it has been uploaded that day', async () => {
  const { account, card } = await signInWithSanitizer(simulated.world);
  // Without a link every command fails, which tells that it was tried.
  const isAsked = async () => 'failure' in (await sanitizers().getDeviceSystemRecord(card));

  expect(await isAsked()).toBe(true);
  const { sn, deviceModel } = card;
  await unwrap(sanitizers().uploadDeviceSystemRecord(sn, deviceModel, 1, 2, 3, 4, 5));
  expect(await isAsked()).toBe(false);
  const keys = await storage.allKeys();
  // After the upload, exactly one stored key contains the serial number, and none may contain the
  // phone number of the account.
  expect(keys.filter((key) => key.includes(sn))).toHaveLength(1);
  expect(keys.filter((key) => key.includes(account.phoneNumber))).toEqual([]);
});
