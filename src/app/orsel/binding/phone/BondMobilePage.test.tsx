/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { ios } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { BondMobilePage } from './BondMobilePage';
import { BondMobilePageStore } from './BondMobilePageStore';

const simulated = simulatedWorld();

beforeAll(() => PeripheralBleService.getInstance().init(handleLockMessage));

async function bind(model: 'B3' | 'D9' = 'D9') {
  const { world } = simulated;
  const robin = world.account('13800000001');
  await setCurrentUser(world.signIn(robin));
  return { world, robin, ...openScreen(BondMobilePage, { deviceProfile: { DeviceModel: model } }) };
}

test('a lock that refuses the phone may take it next time, and the account hears of it', async () => {
  const lock = simulated.world.lock({ model: 'D9' });
  lock.faults = { bondResult: 1 };
  const { world, shows, press, leads, robin } = await bind();
  await shows(strings('bondMobile.bondFailedTitle'));
  lock.faults = {};
  faults(world).set('BOND_SUBMIT_LOCK_INFO', { code: 500 });
  await press(strings('bondMobile.retryTitle'));
  await shows(strings('bondMobile.notInAccountTitle'));
  faults(world).clear();
  await press(strings('common.retryTxt'));
  await press(strings('bondMobile.completeTitle'));
  await leads('goBack');
  await waitUntil(() => robin.hasDevice(lock.serial));
});

test('whoever leaves or goes to another app while the phone waits for a lock can not be found any more', async () => {
  const { world, close } = await bind();
  const isFound = () => bluetooth(world).isAdvertising;
  await waitUntil(isFound);
  world.phone.appState = 'background';
  await waitUntil(() => !isFound());
  const start = jest.spyOn(appWide(), 'startAdvertising');
  world.phone.appState = 'active';
  await waitUntil(isFound);
  // Left at once, the start itself would notice.
  await start.mock.results.at(-1)?.value;
  close();
  await waitUntil(() => !isFound());
});

test('who comes back to an iPhone whose Bluetooth is still off reads that again', async () => {
  const { world } = simulated;
  world.phone.facts = ios;
  bluetooth(world).on = false;
  const { press, shows } = await bind();
  await press(strings('common.bleNotOpenPopConfirmButtonTitle'));
  world.phone.appState = 'background';
  world.phone.appState = 'active';
  await shows(strings('common.bleNotOpenPopContent'));
});

test('without a network the user knows when the lock will be in the account', async () => {
  const { world } = simulated;
  world.lock({ model: 'B3' });
  const { shows } = await bind('B3');
  await shows(strings('bondMobile.bondingTitle'));
  world.phone.online = false;
  await shows(strings('bondMobile.waitsForNetworkTip'));
});

test('nobody waits for a lock that does not come, or falls silent', async () => {
  freezeTime();
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  const store = new BondMobilePageStore({ DeviceModel: 'D9' });
  const { popup, close } = openStore(store);
  const isFound = () => bluetooth(world).isAdvertising;
  await fastForward(waitUntil(isFound));
  // Somebody rings at another door meanwhile.
  runInAction(() => {
    store.isFocused = false;
  });
  await fastForward(waitUntil(() => !isFound()));
  expect(popup()).toBeUndefined();
  runInAction(() => {
    store.isFocused = true;
    store.onReturn();
  });
  await fastForward(waitUntil(isFound));
  await fastForward(
    waitUntil(() => popup()?.content === strings('bondMobile.connectTimeoutTitle')),
  );
  AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, '1200000000000001');
  await fastForward(waitUntil(() => store.state === 'failed'));
  close();
  jest.useRealTimers();
});
