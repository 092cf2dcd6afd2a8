import { initQEV } from '@orsel/cloud/keys/keyService';
import { cards } from '@orsel/devices/CardController';
import { loadFirstCachedDevices } from '@orsel/devices/deviceList';
import { EventType } from '@orsel/foundation/constants/EventType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { unwrap } from '@orsel/testing/unwrap';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { BasePageStore } from '../BasePageStore';
import { removeDevice } from './removeDevice';

const simulated = simulatedWorld();

class SomeStore extends BasePageStore {
  readonly name = 'SomeStore';
}

afterEach(clearCache);

// A General, a Tolvin and a D1 lock, and a sanitizer, each with the request that removes it.
test.each([
  ['Front door', 'DELETE_LOCK'],
  ['Workshop', 'DELETE_LOCK'],
  ['Studio', 'UNBIND_LOCK'],
  ['Bedroom air', 'SANITIZER_UNBIND'],
])(
  '%s can be removed by a retry if the first response was lost, and stays removed after a restart',
  async (name, call) => {
    const { world } = simulated;
    seedSampleWorld(world);
    const user = world.signIn(world.account('13800000001', { nickName: 'Robin' }));
    await setCurrentUser(user);
    await initQEV({ phoneNumber: user.account, countryCode: '86' });
    const list = await unwrap(cards().getHomeCardDeviceList());
    await list.saved;
    const card = list.devices.find((device) => device.name === name);
    if (!card) {
      throw new Error(`There is no ${name}`);
    }
    const store = new SomeStore();
    const { unmount } = openStore(store);
    const onGone = jest.fn();
    const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, onGone);
    // The cloud removes the device, but its response is lost.
    faults(world).set(call, { cut: true, times: 1 });
    await removeDevice(store, card);
    expect(onGone).not.toHaveBeenCalled();
    await removeDevice(store, card);
    expect(onGone).toHaveBeenCalledWith(card.sn);
    stop();
    unmount();

    const cachedLists = [
      await unwrap(cards().getCachedDeviceList()),
      await loadFirstCachedDevices(),
    ];
    expect(cachedLists.map(({ devices }) => devices.some(({ sn }) => sn === card.sn))).toEqual([
      false,
      false,
    ]);
  },
);

test("explains why a lock with a pending operation can't be removed", async () => {
  const { card } = await signInWithLock(simulated.world);
  const { ChangePasswordFromOriginalUser: kind } =
    remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
  await unwrap(generalLocks().remoteOperateGeneralLockUserPassword(card, kind, '975310', '246810'));
  const store = new SomeStore();
  const { popup } = openStore(store);
  await removeDevice(store, card);
  // The text says that the lock has pending tasks.
  expect(popup()?.content).toBe(strings('generalLockAddLockUserPage.userAddingFailedTitle'));
});
