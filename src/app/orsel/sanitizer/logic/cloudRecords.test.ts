import { DomainType } from '@orsel/foundation/constants/DomainType';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { storage } from '@platform/storage';
import { simulatedWorld } from '@simulator/testing';
import { SanitizerLocalController } from './SanitizerLocalController';

const simulated = simulatedWorld();
afterEach(clearCache);

const phoneNumber = '13800000001';

async function atHome() {
  const { world } = simulated;
  const sanitizer = world.sanitizer();
  const account = world.account(phoneNumber).owns(sanitizer);
  const card = await cardFor(world.signIn(account), sanitizer.row.deviceId ?? '');
  return { world, account, card, sanitizers: SanitizerLocalController.getInstance() };
}

const report = () => ({ onFinish: jest.fn(), onError: jest.fn() });

test('a sanitizer is shared with somebody who never used the app, and taken back', async () => {
  const { world, account, card, sanitizers } = await atHome();
  const { sn, deviceModel } = card;
  const to = report();

  await sanitizers.addUser(to, card, '13900000002', '86');
  const { uid } = to.onFinish.mock.lastCall[0].data.toUserInfo;
  await sanitizers.getUserList(to, sn, deviceModel);
  const { data } = to.onFinish.mock.lastCall[0].data;
  expect(data).toMatchObject([
    { uid: account.userId, role: 0 },
    { uid, role: 2 },
  ]);

  // A row that has lost its id must not cost the owner their sanitizer.
  await sanitizers.deleteUser(to, sn, deviceModel, undefined);
  expect(to.onError).toHaveBeenCalledTimes(1);
  await sanitizers.deleteUser(to, sn, deviceModel, uid);
  expect(world.account('13900000002').devices).toEqual([]);
  expect(account.devices).toHaveLength(1);
});

test('the run record is asked for until it has been uploaded that day', async () => {
  const { card, sanitizers } = await atHome();
  const to = report();
  const ask = async () => {
    to.onError.mockClear();
    // Without a link every command fails, which tells that it was tried.
    await sanitizers.getDeviceSystemRecord(to, card);
    return to.onError.mock.calls.length === 1;
  };

  expect(await ask()).toBe(true);
  await sanitizers.uploadDeviceSystemRecord(to, card.sn, card.deviceModel, 1, 2, 3, 4, 5);
  expect(to.onFinish.mock.lastCall[0].requestType).toBe(
    DomainType.SANITIZER_LOCAL_UPLOAD_DEVICE_SYSTEM_RECORD,
  );
  expect(await ask()).toBe(false);
  const keys = await storage.allKeys();
  expect(keys.filter((key) => key.includes(card.sn))).toHaveLength(1);
  expect(keys.filter((key) => key.includes(phoneNumber))).toEqual([]);
});
