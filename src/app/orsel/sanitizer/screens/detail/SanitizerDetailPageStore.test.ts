import { JPushService } from '@orsel/cloud/push/JPushService';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { toasts } from '@orsel/framework/hud/toasts';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import { messageBroker } from '@simulator/net/MessageBroker';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { location } from '@simulator/phone/location';
import { simulatedWorld } from '@simulator/testing';
import type { WifiNetwork } from '@simulator/wifi/Wifi';
import { runInAction, when } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { MqttService } from '../../logic/MqttService';
import { isUploadedToday } from '../../logic/runRecord';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SanitizerDetailPageStore } from './SanitizerDetailPageStore';
import { togglePower } from './togglePower';

// A sanitizer that is on has the state `CONNECTED` over Bluetooth, and `POWER_ON` through the cloud.
const { NO_CONNECT, CONNECTED, POWER_OFF, POWER_ON } = ble.DEVICE_STATE;

const app = simulatedWorld();
afterEach(clearCache);
afterEach(() => jest.useRealTimers());

async function open(change: (sanitizer: Sanitizer) => void = () => undefined) {
  const sanitizer = app.world.sanitizer();
  change(sanitizer);
  const { card, profile, account } = await signInWithSanitizer(app.world, sanitizer);
  if (!profile) {
    throw new Error('The sanitizer has no profile');
  }
  freezeTime();
  const store = new SanitizerDetailPageStore(card, profile);
  const opened = openStore(store);
  app.world.onEnd(opened.unmount);
  return {
    ...opened,
    store,
    sanitizer,
    card,
    account,
    waitForState: (state: number) => fastForward(when(() => store.connection.state === state)),
  };
}

const waitForCondition = (condition: () => boolean) => fastForward(waitUntil(condition));
const delay = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

test('sends commands over Bluetooth, and through the cloud when the sanitizer is out of range', async () => {
  const { store, sanitizer, waitForState, popup, unmount } = await open();
  await waitForState(CONNECTED);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await waitForState(POWER_ON);
  await fastForward(store.switches.mode.request(ble.DEVICE_WORK_MODE_XIAODU));
  expect(sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_XIAODU);

  sanitizer.isInRange = true;
  await waitForState(CONNECTED);
  // One connection over Bluetooth, and one through the cloud.
  expect([popup(), sanitizer.authenticatedLinks.length]).toEqual([undefined, 2]);
  unmount();
  await waitForCondition(() => sanitizer.authenticatedLinks.length === 0);
});

test('repeats a command if the connection is lost before the answer', async () => {
  const { store, sanitizer, waitForState, toast } = await open();
  await waitForState(CONNECTED);
  await waitForCondition(() => sanitizer.authenticatedLinks.length === 2);
  sanitizer.faults = { delay: 300 };
  const start = Date.now();
  const bleRequest = store.switches.mode.request(ble.DEVICE_WORK_MODE_XIAODU);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await fastForward(bleRequest);
  expect([store.deviceStatus?.mode, toast()]).toEqual([ble.DEVICE_WORK_MODE_XIAODU, undefined]);

  const cloudRequest = store.switches.mode.request(ble.DEVICE_WORK_MODE_JIANCE);
  await fastForward(delay(100));
  messageBroker(app.world).dropPhones();
  await fastForward(cloudRequest);
  expect([store.deviceStatus?.mode, toast()]).toEqual([ble.DEVICE_WORK_MODE_JIANCE, undefined]);
  // Shorter than the timeout for an answer.
  expect(Date.now() - start).toBeLessThan(10_000);
});

test('repeats the authentication after a refusal', async () => {
  const { waitForState, popup } = await open((sanitizer) => {
    sanitizer.accessory.network = undefined;
    sanitizer.faults = { refusesNextCommand: true };
  });
  await waitForState(CONNECTED);
  expect(popup()).toBeUndefined();
});

test('connects over Bluetooth without waiting for the cloud', async () => {
  const { waitForState } = await open(({ world }) =>
    faults(world).set('GET_MQTT_LOGIN_INFO', { silent: true }),
  );
  const start = Date.now();
  await waitForState(CONNECTED);
  expect(Date.now() - start).toBeLessThan(5000);
});

test('sets the clock, finds new firmware and uploads the usage counters', async () => {
  const { store, sanitizer, card } = await open();
  await waitForCondition(() => store.maintenance.hasNewVersion && sanitizer.timetable.hasClock);
  expect(card.deviceVersions).toBe('1.2.0');
  // The condition has to be synchronous, so it returns the result of an earlier query.
  let isUploaded = false;
  await waitForCondition(() => {
    isUploadedToday(card.sn).then((isDone) => {
      isUploaded = isDone;
    });
    return isUploaded;
  });
});

test.each<[string, (sanitizer: Sanitizer) => void]>([
  [
    'out of range and managed by others',
    (sanitizer) => {
      sanitizer.isInRange = false;
      sanitizer.accessory.isUserLimitReached = true;
    },
  ],
  [
    'not answering',
    (sanitizer) => {
      sanitizer.faults = { silent: true };
    },
  ],
  [
    'off and not connected to the cloud',
    (sanitizer) => {
      sanitizer.accessory.network = undefined;
      sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
    },
  ],
])('shows what may help if the sanitizer is %s', async (_, change) => {
  const { waitForState, popup } = await open(change);
  await waitForState(NO_CONNECT);
  expect(popup()?.headerTitle).toBe(strings('sanitizerDeviceDetailPage.connectFailDialogTitle'));
});

test('asks for Bluetooth, location services and permission if the cloud is no alternative', async () => {
  const { waitForState, popup, pressPopupButton, navigationCalls, toast } = await open(
    ({ accessory, world }) => {
      accessory.network = undefined;
      bluetooth(world).on = false;
      location(world).on = false;
    },
  );
  const texts = ['common.bleNotOpenPopContent', 'common.gpsNotSupportPopContent'] as const;
  for (const text of texts) {
    await waitForCondition(() => popup()?.content === strings(text));
    pressPopupButton(strings('common.bleNotOpenPopConfirmButtonTitle'));
  }
  await waitForState(CONNECTED);

  bluetooth(app.world).on = false;
  await waitForCondition(() => popup() !== undefined);
  // The user turns on Bluetooth in the phone's settings, not with the popup.
  bluetooth(app.world).on = true;
  await waitForState(CONNECTED);
  expect(popup()).toBeUndefined();

  bluetooth(app.world).on = false;
  await waitForCondition(() => popup() !== undefined);
  app.world.phone.refusedPermissions.add('android.permission.BLUETOOTH_CONNECT');
  pressPopupButton(strings('common.cancelTxt'));
  await waitForState(NO_CONNECT);
  bluetooth(app.world).on = true;
  const permissionText = strings('sanitizerDeviceDetailPage.getBlePermissionContent');
  await waitForCondition(() => popup()?.content === permissionText);
  pressPopupButton(strings('common.confirmTxt'));
  await waitForCondition(() => navigationCalls.length > 0);
  expect([navigationCalls, toast()]).toEqual([[['goBack']], undefined]);
});

test('reconnects when the network is back', async () => {
  const { waitForState, popup } = await open();
  app.world.phone.online = false;
  await waitForState(NO_CONNECT);
  app.world.phone.online = true;
  await waitForState(CONNECTED);
  expect(popup()).toBeUndefined();
});

test('shows no connection if the sanitizer is out of range and its accessory does not answer', async () => {
  const { sanitizer, waitForState, popup } = await open();
  await waitForState(CONNECTED);
  Object.assign(sanitizer, { isInRange: false, faults: { silent: true } });
  sanitizer.closeConnection();
  await waitForState(NO_CONNECT);
  await waitForCondition(() => popup() !== undefined);
});

test('tells the user about lost access, without advice about the connection', async () => {
  const refreshed = new Promise((resolve) =>
    app.world.onEnd(AppEventBus.addListener('onRefreshHomePage', resolve)),
  );
  const { waitForState, popup, toast } = await open(({ accessory, world }) => {
    accessory.network = undefined;
    faults(world).set('SANITIZER_AUTH_DETAIL_INFO', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH });
  });
  await waitForState(NO_CONNECT);
  await waitForCondition(() => toast() === strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  expect(popup()).toBeUndefined();
  await refreshed;
});

test.each([
  ['after a push message', true, 5],
  ['within a minute without a push message', false, 65],
])('closes the screen when the user loses access (%s)', async (_, hasPushMessage, seconds) => {
  const { store, sanitizer, account, waitForState, popup, navigationCalls, unmount } = await open();
  await waitForState(CONNECTED);
  await waitForCondition(
    () => store.userListArray?.length === 1 && sanitizer.authenticatedLinks.length === 2,
  );
  // Another screen is on top.
  runInAction(() => {
    store.isFocused = false;
  });
  account.removeDevice(sanitizer.serial);
  const lostAt = Date.now();
  if (hasPushMessage) {
    AppEventBus.emit('onReceivePushMessage', {
      type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
    });
  }
  await waitForCondition(() => navigationCalls.length > 0);
  expect(Date.now() - lostAt).toBeLessThan(seconds * 1000);
  expect(navigationCalls).toEqual([['goBack']]);
  expect(popup()?.content).toBe(strings('lockDetailPage.deviceUnbindTitle'));
  unmount();
  await waitForCondition(() => sanitizer.authenticatedLinks.length === 0);
});

test('disconnects in the background, and reconnects when the app returns', async () => {
  const { sanitizer, card, waitForState, popup } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  await waitForState(CONNECTED);
  await waitForCondition(() => card.deviceVersions === '1.2.0');
  app.world.phone.appState = 'inactive';
  await fastForward(delay(500));
  expect(sanitizer.isAdvertising).toBe(false);
  app.world.phone.appState = 'background';
  await waitForCondition(() => sanitizer.isAdvertising);
  // Another user has updated the firmware.
  sanitizer.firmware = [1, 3, 0];
  app.world.phone.appState = 'active';
  await waitForState(CONNECTED);
  expect(popup()).toBeUndefined();
  await waitForCondition(() => card.deviceVersions === '1.3.0');
});

test('restarts the idle timeout of remote management when the app returns', async () => {
  const { store, sanitizer, waitForState, popup } = await open((simulatedSanitizer) => {
    simulatedSanitizer.isInRange = false;
  });
  const { phone } = app.world;
  // Remote management starts the timeout, which keeps running when the phone connects over Bluetooth.
  await waitForState(POWER_ON);
  sanitizer.isInRange = true;
  await waitForState(CONNECTED);
  phone.appState = 'background';
  await waitForCondition(() => sanitizer.isAdvertising);
  // Prevents the app from sending a command when it returns, which would restart the timeout as well. The app
  // can't reconnect while the fake timers stand still.
  phone.online = false;
  await waitUntil(() => !MqttService.getInstance().isConnect());
  phone.online = true;
  // Longer than the idle timeout.
  jest.setSystemTime(Date.now() + 600_000);
  phone.appState = 'active';
  await when(() => store.appStateActive);
  jest.runOnlyPendingTimers();
  expect(popup()).toBeUndefined();
});

test('ends remote management after the timeout if another screen is open', async () => {
  const { store, sanitizer, waitForState, popup, navigationCalls } = await open(
    (simulatedSanitizer) => {
      simulatedSanitizer.isInRange = false;
    },
  );
  await waitForState(POWER_ON);
  runInAction(() => {
    store.isFocused = false;
  });
  AppEventBus.emit('onShowSanitizerManageTimeOutPop');
  await waitForCondition(() => sanitizer.authenticatedLinks.length === 0);
  expect([popup()?.content, navigationCalls]).toEqual([
    strings('common.manageModeEndedContent'),
    [],
  ]);
});

test('stays connected remotely during a short loss of the network', async () => {
  const { store, sanitizer, waitForState, popup } = await open((simulatedSanitizer) => {
    simulatedSanitizer.isInRange = false;
  });
  await waitForState(POWER_ON);
  // Stops the sanitizer's regular status messages, which would set `POWER_ON` again and hide a failure.
  Object.defineProperty(sanitizer, 'authenticatedLinks', { get: () => [] });
  app.world.phone.online = false;
  await waitForCondition(() => !store.isNetwork);
  app.world.phone.online = true;
  await waitForCondition(() => store.isNetwork && MqttService.getInstance().isConnect());
  await fastForward(delay(500));
  expect([store.connection.state, popup()]).toEqual([POWER_ON, undefined]);
});

test('retries the failed cloud connection when Bluetooth is lost', async () => {
  const { sanitizer, waitForState, popup } = await open(({ world }) =>
    faults(world).set('GET_MQTT_LOGIN_INFO', { code: 1, times: 1 }),
  );
  await waitForState(CONNECTED);
  await fastForward(delay(500));
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await waitForState(POWER_ON);
  expect(popup()).toBeUndefined();
});

test('uses Bluetooth as soon as the user allows it, and retries a failed check for firmware', async () => {
  const { store, waitForState } = await open(({ world }) => {
    world.phone.refusedPermissions.add('android.permission.BLUETOOTH_CONNECT');
    faults(world).set('SANITIZER_FIRMWARE_LAST_V2', { code: 1, times: 1 });
  });
  await waitForState(POWER_ON);
  app.world.phone.refusedPermissions.clear();
  await waitForState(CONNECTED);
  await waitForCondition(() => store.maintenance.hasNewVersion);
});

test('turns off a sanitizer nearby, and turns it on again through its accessory', async () => {
  const { store, sanitizer, waitForState, pressPopupButton } = await open();
  await waitForState(CONNECTED);
  const turningOff = togglePower(store);
  pressPopupButton(strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'));
  await fastForward(turningOff);
  await waitForState(POWER_OFF);
  expect(sanitizer.isOn).toBe(false);
  await fastForward(togglePower(store));
  await waitForState(CONNECTED);
});

test('disconnects when the sanitizer turns off, even if the user has stopped waiting', async () => {
  const { store, sanitizer, waitForState, pressPopupButton } = await open();
  await waitForState(CONNECTED);
  sanitizer.faults = { delay: 4500 };
  const turnOff = () => {
    const turningOff = togglePower(store);
    pressPopupButton(strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'));
    return turningOff;
  };
  const firstAttempt = turnOff();
  await fastForward(delay(4000));
  overlayStack.handleBackKey();
  await fastForward(firstAttempt);
  // The sanitizer answers the first command during the second attempt, which then ends without an error.
  const secondAttempt = turnOff();
  await waitForCondition(() => sanitizer.isAdvertising);
  expect(sanitizer.power).toBe(ble.SYSTEM_STATE.SHUTTING_DOWN);
  await fastForward(secondAttempt);
  expect(toasts.current).toBeUndefined();
});

test('leaves the screen if the accessory loses its network, unless Bluetooth is connected', async () => {
  JPushService.getInstance().init();
  const { sanitizer, card, waitForState, navigationCalls, toast } = await open();
  const setNetwork = (network: WifiNetwork | undefined) => {
    sanitizer.accessory.network = network;
    sanitizer.notifyChange();
  };
  const { network } = sanitizer.accessory;
  await waitForState(CONNECTED);
  setNetwork(undefined);
  // `attach` is the accessory while it is online.
  await waitForCondition(() => !card.extData.attach);
  setNetwork(network);
  await waitForCondition(() => sanitizer.authenticatedLinks.length === 2);
  expect(navigationCalls).toEqual([]);

  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await waitForState(POWER_ON);
  setNetwork(undefined);
  await waitForCondition(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([['reset', ['mainPage']]]);
  expect(toast()).toContain(card.deviceModel);

  await fastForward(unwrap(sanitizers().deleteDevice(card.sn, card.deviceModel)));
  expect(navigationCalls.at(-1)).toEqual(['goBack']);
});
