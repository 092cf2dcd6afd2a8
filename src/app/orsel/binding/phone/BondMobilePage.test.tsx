/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { receiveLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { holdTime, quickly } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { continueAs } from '@orsel/testing/setCurrentUser';
import { until } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { ios } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { BondMobilePage } from './BondMobilePage';
import { BondMobilePageStore } from './BondMobilePageStore';

const simulated = simulatedWorld();

beforeAll(() => PeripheralBleService.getInstance().init(receiveLockMessage));

async function bind(model: 'B3' | 'D9' = 'D9') {
  const { world } = simulated;
  const robin = world.account('13800000001');
  await continueAs(world.signIn(robin));
  return { world, robin, ...openScreen(BondMobilePage, { deviceProfile: { DeviceModel: model } }) };
}

test('a lock that refuses the phone may take it next time, and the account hears of it', async () => {
  const lock = simulated.world.lock({ model: 'D9' });
  lock.tricks = { bond: 1 };
  const { world, shows, press, leads, robin } = await bind();
  await shows(strings('bondMobile.bondFailedTitle'));
  lock.tricks = {};
  faults(world).set('BOND_SUBMIT_LOCK_INFO', { code: 500 });
  await press(strings('bondMobile.retryTitle'));
  await shows(strings('bondMobile.notInAccountTitle'));
  faults(world).clear();
  await press(strings('common.retryTxt'));
  await press(strings('bondMobile.completeTitle'));
  await leads('goBack');
  await until(() => robin.has(lock.serial));
});

test('whoever leaves or goes to another app while the phone waits for a lock can not be found any more', async () => {
  const { world, close } = await bind();
  const isFound = () => bluetooth(world).isAdvertising;
  await until(isFound);
  world.phone.appState = 'background';
  await until(() => !isFound());
  const start = jest.spyOn(appWide(), 'startAdvertising');
  world.phone.appState = 'active';
  await until(isFound);
  // Left at once, the start itself would notice.
  await start.mock.results.at(-1)?.value;
  close();
  await until(() => !isFound());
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
  holdTime();
  const { world } = simulated;
  await continueAs(world.signIn(world.account('13800000001')));
  const store = new BondMobilePageStore({ DeviceModel: 'D9' });
  const { popup, close } = openStore(store);
  const isFound = () => bluetooth(world).isAdvertising;
  await quickly(until(isFound));
  // Somebody rings at another door meanwhile.
  runInAction(() => {
    store.isInFront = false;
  });
  await quickly(until(() => !isFound()));
  expect(popup()).toBeUndefined();
  runInAction(() => {
    store.isInFront = true;
    store.onReturn();
  });
  await quickly(until(isFound));
  await quickly(until(() => popup()?.content === strings('bondMobile.connectTimeoutTitle')));
  AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, '1200000000000001');
  await quickly(until(() => store.state === 'failed'));
  close();
  jest.useRealTimers();
});
