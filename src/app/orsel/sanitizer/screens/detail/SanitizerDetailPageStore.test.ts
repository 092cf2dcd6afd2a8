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

const { NO_CONNECT, CONNECTED, POWER_OFF, POWER_ON } = ble.DEVICE_STATE;

const app = simulatedWorld();
afterEach(clearCache);
afterEach(() => jest.useRealTimers());

/** Robin opens the screen of the sanitizer, which sits in its table base, after `change`. */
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
  app.world.onEnd(opened.close);
  return {
    ...opened,
    store,
    sanitizer,
    card,
    account,
    is: (state: number) => fastForward(when(() => store.connection.state === state)),
  };
}

const soon = (isSo: () => boolean) => fastForward(waitUntil(isSo));
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

test('commands go over Bluetooth near the sanitizer and through the cloud from afar', async () => {
  const { store, sanitizer, is, popup, close } = await open();
  await is(CONNECTED);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await is(POWER_ON);
  await fastForward(store.switches.mode.request(ble.DEVICE_WORK_MODE_XIAODU));
  expect(sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_XIAODU);

  sanitizer.isInRange = true;
  await is(CONNECTED);
  expect([popup(), sanitizer.authenticatedLinks.length]).toEqual([undefined, 2]);
  close();
  await soon(() => sanitizer.authenticatedLinks.length === 0);
});

test('an answer that is lost with the connection comes over the next one', async () => {
  const { store, sanitizer, is, toast } = await open();
  await is(CONNECTED);
  await soon(() => sanitizer.authenticatedLinks.length === 2);
  sanitizer.faults = { delay: 300 };
  const start = Date.now();
  const nearby = store.switches.mode.request(ble.DEVICE_WORK_MODE_XIAODU);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await fastForward(nearby);
  expect([store.deviceStatus?.mode, toast()]).toEqual([ble.DEVICE_WORK_MODE_XIAODU, undefined]);

  const fromAfar = store.switches.mode.request(ble.DEVICE_WORK_MODE_JIANCE);
  await fastForward(pause(100));
  messageBroker(app.world).dropPhones();
  await fastForward(fromAfar);
  expect([store.deviceStatus?.mode, toast()]).toEqual([ble.DEVICE_WORK_MODE_JIANCE, undefined]);
  expect(Date.now() - start).toBeLessThan(10_000);
});

test('a sanitizer that refuses at first is asked again', async () => {
  const { is, popup } = await open((sanitizer) => {
    sanitizer.accessory.network = undefined;
    sanitizer.faults = { refuses: true };
  });
  await is(CONNECTED);
  expect(popup()).toBeUndefined();
});

test('near the sanitizer nobody waits for the way through the cloud', async () => {
  const { is } = await open(({ world }) =>
    faults(world).set('GET_MQTT_LOGIN_INFO', { silent: true }),
  );
  const start = Date.now();
  await is(CONNECTED);
  expect(Date.now() - start).toBeLessThan(5000);
});

test('what the app does by itself: it sets the clock, finds new firmware and reports the run record', async () => {
  const { store, sanitizer, card } = await open();
  await soon(() => store.maintenance.hasNewVersion && sanitizer.timetable.hasClock);
  expect(card.deviceVersions).toBe('1.2.0');
  let isReported = false;
  await soon(() => {
    isUploadedToday(card.sn).then((isDone) => {
      isReported = isDone;
    });
    return isReported;
  });
});

test.each<[string, (sanitizer: Sanitizer) => void]>([
  [
    'far away and managed by others',
    (sanitizer) => {
      sanitizer.isInRange = false;
      sanitizer.accessory.isUserLimitReached = true;
    },
  ],
  [
    'silent',
    (sanitizer) => {
      sanitizer.faults = { silent: true };
    },
  ],
  [
    'off and in no base',
    (sanitizer) => {
      sanitizer.accessory.network = undefined;
      sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
    },
  ],
])('the user hears what may help to reach a sanitizer that is %s', async (_, change) => {
  const { is, popup } = await open(change);
  await is(NO_CONNECT);
  expect(popup()?.headerTitle).toBe(strings('sanitizerDeviceDetailPage.connectFailDialogTitle'));
});

test('what keeps the phone from looking is asked for where there is no other road', async () => {
  const { is, popup, press, steps, toast } = await open(({ accessory, world }) => {
    accessory.network = undefined;
    bluetooth(world).on = false;
    location(world).on = false;
  });
  const texts = ['common.bleNotOpenPopContent', 'common.gpsNotSupportPopContent'] as const;
  for (const text of texts) {
    await soon(() => popup()?.content === strings(text));
    press(strings('common.bleNotOpenPopConfirmButtonTitle'));
  }
  await is(CONNECTED);

  bluetooth(app.world).on = false;
  await soon(() => popup() !== undefined);
  // In the phone's own menu.
  bluetooth(app.world).on = true;
  await is(CONNECTED);
  expect(popup()).toBeUndefined();

  bluetooth(app.world).on = false;
  await soon(() => popup() !== undefined);
  app.world.phone.refusedPermissions.add('android.permission.BLUETOOTH_CONNECT');
  press(strings('common.cancelTxt'));
  await is(NO_CONNECT);
  bluetooth(app.world).on = true;
  const refused = strings('sanitizerDeviceDetailPage.getBlePermissionContent');
  await soon(() => popup()?.content === refused);
  press(strings('common.confirmTxt'));
  await soon(() => steps.length > 0);
  expect([steps, toast()]).toEqual([[['goBack']], undefined]);
});

test('a sanitizer that is lost with the network is sought again when that is back', async () => {
  const { is, popup } = await open();
  app.world.phone.online = false;
  await is(NO_CONNECT);
  app.world.phone.online = true;
  await is(CONNECTED);
  expect(popup()).toBeUndefined();
});

test('out of reach, and with a base that says nothing, the sanitizer is not taken for connected', async () => {
  const { sanitizer, is, popup } = await open();
  await is(CONNECTED);
  Object.assign(sanitizer, { isInRange: false, faults: { silent: true } });
  sanitizer.closeConnection();
  await is(NO_CONNECT);
  await soon(() => popup() !== undefined);
});

test('whoever has lost the sanitizer is not sent to look after its battery', async () => {
  const refreshed = new Promise((resolve) =>
    app.world.onEnd(AppEventBus.addListener('onRefreshHomePage', resolve)),
  );
  const { is, popup, toast } = await open(({ accessory, world }) => {
    accessory.network = undefined;
    faults(world).set('SANITIZER_AUTH_DETAIL_INFO', { code: errorCodes.ERROR_HTTP_USER_NOT_AUTH });
  });
  await is(NO_CONNECT);
  await soon(() => toast() === strings('customThemeInfoPage.themeDeviceNotExistTitle'));
  expect(popup()).toBeUndefined();
  await refreshed;
});

test.each([
  ['at a message', true, 5],
  ['a minute later when that gets lost', false, 65],
])(
  'whoever loses the sanitizer commands it no more, on whichever of its screens they are: %s',
  async (_, isTold, seconds) => {
    const { store, sanitizer, account, is, popup, steps, close } = await open();
    await is(CONNECTED);
    await soon(
      () => store.userListArray?.length === 1 && sanitizer.authenticatedLinks.length === 2,
    );
    runInAction(() => {
      store.isFocused = false;
    });
    account.removeDevice(sanitizer.serial);
    const lost = Date.now();
    if (isTold) {
      AppEventBus.emit('onReceivePushMessage', {
        type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
      });
    }
    await soon(() => steps.length > 0);
    expect(Date.now() - lost).toBeLessThan(seconds * 1000);
    expect(steps).toEqual([['goBack']]);
    expect(popup()?.content).toBe(strings('lockDetailPage.deviceUnbindTitle'));
    close();
    await soon(() => sanitizer.authenticatedLinks.length === 0);
  },
);

test('in the pocket the sanitizer is free for others, and on return it is there again', async () => {
  const { sanitizer, card, is, popup } = await open(({ accessory }) => {
    accessory.network = undefined;
  });
  await is(CONNECTED);
  await soon(() => card.deviceVersions === '1.2.0');
  app.world.phone.appState = 'inactive';
  await fastForward(pause(500));
  expect(sanitizer.isAdvertising).toBe(false);
  app.world.phone.appState = 'background';
  await soon(() => sanitizer.isAdvertising);
  // Somebody has upgraded it.
  sanitizer.firmware = [1, 3, 0];
  app.world.phone.appState = 'active';
  await is(CONNECTED);
  expect(popup()).toBeUndefined();
  await soon(() => card.deviceVersions === '1.3.0');
});

test('nobody is asked whether they are still there who has just come back to the app', async () => {
  const { store, sanitizer, is, popup } = await open((one) => {
    one.isInRange = false;
  });
  const { phone } = app.world;
  await is(POWER_ON);
  sanitizer.isInRange = true;
  await is(CONNECTED);
  phone.appState = 'background';
  await soon(() => sanitizer.isAdvertising);
  phone.online = false;
  await waitUntil(() => !MqttService.getInstance().isConnect());
  phone.online = true;
  jest.setSystemTime(Date.now() + 600_000);
  phone.appState = 'active';
  await when(() => store.appStateActive);
  jest.runOnlyPendingTimers();
  expect(popup()).toBeUndefined();
});

test('whoever is with a visitor when their time is up leaves the place at the base to others', async () => {
  const { store, sanitizer, is, popup, steps } = await open((one) => {
    one.isInRange = false;
  });
  await is(POWER_ON);
  runInAction(() => {
    store.isFocused = false;
  });
  AppEventBus.emit('onShowSanitizerManageTimeOutPop');
  await soon(() => sanitizer.authenticatedLinks.length === 0);
  expect([popup()?.content, steps]).toEqual([strings('common.manageModeEndedContent'), []]);
});

test('from afar, a short loss of the network is no failure', async () => {
  const { store, sanitizer, is, popup } = await open((one) => {
    one.isInRange = false;
  });
  await is(POWER_ON);
  // It speaks only when it is asked.
  Object.defineProperty(sanitizer, 'authenticatedLinks', { get: () => [] });
  app.world.phone.online = false;
  await soon(() => !store.isNetwork);
  app.world.phone.online = true;
  await soon(() => store.isNetwork && MqttService.getInstance().isConnect());
  await fastForward(pause(500));
  expect([store.connection.state, popup()]).toEqual([POWER_ON, undefined]);
});

test('a way through the cloud that could not be had at first is there when Bluetooth is lost', async () => {
  const { sanitizer, is, popup } = await open(({ world }) =>
    faults(world).set('GET_MQTT_LOGIN_INFO', { code: 1, times: 1 }),
  );
  await is(CONNECTED);
  await fastForward(pause(500));
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await is(POWER_ON);
  expect(popup()).toBeUndefined();
});

test('Bluetooth that is allowed later serves, and new firmware is found at the second try', async () => {
  const { store, is } = await open(({ world }) => {
    world.phone.refusedPermissions.add('android.permission.BLUETOOTH_CONNECT');
    faults(world).set('SANITIZER_FIRMWARE_LAST_V2', { code: 1, times: 1 });
  });
  await is(POWER_ON);
  // Allowed later, in the phone's settings.
  app.world.phone.refusedPermissions.clear();
  await is(CONNECTED);
  await soon(() => store.maintenance.hasNewVersion);
});

test('switched off near it, the sanitizer is switched on again through its base', async () => {
  const { store, sanitizer, is, press } = await open();
  await is(CONNECTED);
  const isDone = togglePower(store);
  press(strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'));
  await fastForward(isDone);
  await is(POWER_OFF);
  expect(sanitizer.isOn).toBe(false);
  await fastForward(togglePower(store));
  await is(CONNECTED);
});

test('its link ends as it goes off, also when nobody waits for that; a second order is no failure', async () => {
  const { store, sanitizer, is, press } = await open();
  await is(CONNECTED);
  sanitizer.faults = { delay: 4500 };
  const pressKey = () => {
    const isDone = togglePower(store);
    press(strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'));
    return isDone;
  };
  const isDone = pressKey();
  await fastForward(pause(4000));
  overlayStack.handleBackKey();
  await fastForward(isDone);
  const isDoneAgain = pressKey();
  await soon(() => sanitizer.isAdvertising);
  expect(sanitizer.power).toBe(ble.SYSTEM_STATE.SHUTTING_DOWN);
  await fastForward(isDoneAgain);
  expect(toasts.current).toBeUndefined();
});

test('a base that loses its network ends the visit from afar, and is no loss near the sanitizer', async () => {
  JPushService.getInstance().init();
  const { sanitizer, card, is, steps, toast } = await open();
  const setNetwork = (network: WifiNetwork | undefined) => {
    sanitizer.accessory.network = network;
    sanitizer.notifyChange();
  };
  const { network } = sanitizer.accessory;
  await is(CONNECTED);
  setNetwork(undefined);
  await soon(() => !card.extData.attach);
  setNetwork(network);
  await soon(() => sanitizer.authenticatedLinks.length === 2);
  expect(steps).toEqual([]);

  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await is(POWER_ON);
  setNetwork(undefined);
  await soon(() => steps.length > 0);
  expect(steps).toEqual([['reset', ['mainPage']]]);
  expect(toast()).toContain(card.deviceModel);

  // What the user gives up has no screen any more.
  await fastForward(unwrap(sanitizers().deleteDevice(card.sn, card.deviceModel)));
  expect(steps.at(-1)).toEqual(['goBack']);
});
