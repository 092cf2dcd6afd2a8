/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { act, screen } from '@testing-library/react';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { sanitizerManagement } from '../../logic/SanitizerManagement';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';
import { SanitizerSelectWifiListPage } from './SanitizerSelectWifiListPage';
import { SanitizerSelectWifiListPageStore } from './SanitizerSelectWifiListPageStore';
import { SanitizerWiFiSetPage } from './SanitizerWiFiSetPage';

const app = simulatedWorld();
afterEach(() => {
  jest.useRealTimers();
});
const text = (name: 'connectButtonTitle' | 'connectFailedMsg' | 'connectSuccessMsg') =>
  strings(`sanitizerWiFiListPage.${name}`);

/** Robin has bound the sanitizer, or manages it near by. */
async function reach(isBinding: boolean) {
  const { card, profile, sanitizer } = await signInWithSanitizer(app.world);
  if (isBinding) {
    sanitizer.accessory.network = undefined;
  }
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  const { macAddr, deviceModel } = card;
  const deviceInfo = { macAddr, deviceModel };
  return { sanitizer, card, params: { deviceInfo, isBinding } };
}

async function open(isBinding: boolean) {
  const { params, ...met } = await reach(isBinding);
  return { ...met, ...openScreen(SanitizerSelectWifiListPage, params) };
}

/** The cloud reaches the base too. */
function manageFromAfar(card: CardDeviceInfoModel) {
  sanitizers().setDeviceInfo(card);
  sanitizers().setAccessoryOnline(true);
  sanitizerManagement.onReceiveAccessoryData({
    cmd: ble.ACCESSORY_MSG_CMD.DEV_2_APP_REQUEST_SUCCESSFUL,
    value: '',
    deviceId: card.extData.attach?.deviceId,
    msgType: ble.MSG_TYPE.MQTT,
  });
  expect(sanitizers().getAccessoryOnline()).toBe(true);
}

const networksOnShow = () =>
  screen.getAllByRole('button').map(({ textContent }) => textContent?.trim());

test('the base of a new sanitizer joins the network of which the user knows the password', async () => {
  const { sanitizer, press, write, shows } = await open(true);
  await shows('Library');
  expect(networksOnShow()).toEqual([
    ...['Maple Street 12', 'Corner Café', '梧桐里', 'Library'],
    strings('sanitizerWiFiListPage.manualAddWifiTitle'),
  ]);
  await press('梧桐里');
  await write('wrong');
  await press(text('connectButtonTitle'));
  await shows(text('connectFailedMsg'));
  expect(sanitizer.accessory.network).toBeUndefined();

  // Nobody needs the password of another network there.
  await press('Corner Café');
  await shows(text('connectSuccessMsg'));
  expect(sanitizer.accessory.network?.ssid).toBe('Corner Café');
  // It says once more that it has understood.
  act(() =>
    AppEventBus.emit('onReceiveData', {
      cmd: ble.CMD_SEND_WIFI_INFO_ACK,
      data: { retCode: 0, dataType: 0, result: 0 },
      msgType: ble.MSG_TYPE.BLE,
    }),
  );
  const connected = strings('sanitizerDeviceDetailPage.connectStatusConnected');
  screen.getByRole('button', { name: new RegExp(`^${connected}.*Corner Café`) });
});

test('a base that finds no network is asked again', async () => {
  const { sanitizer, params } = await reach(true);
  const stop = AppEventBus.addListener('onReceiveData', ({ cmd }) => {
    if (cmd === ble.CMD_GET_DEVICE_WIFI_INFO_ACK) {
      stop();
      sanitizer.faults = { refuses: true };
    }
  });
  const { press, shows } = openScreen(SanitizerSelectWifiListPage, params);
  await shows(strings('sanitizerWiFiListPage.getWifiListFailedMsg'));
  await press(strings('common.confirmTxt'));
  await press(strings('common.retryTxt'));
  await shows('Library');
});

async function openNetworks() {
  const { sanitizer, params } = await reach(true);
  const store = new SanitizerSelectWifiListPageStore(params);
  const { toast, close } = openStore(store);
  app.world.onEnd(close);
  await waitUntil(() => store.networks !== undefined);
  return { sanitizer, store, toast };
}

test('a base that is still joining has not failed', async () => {
  const { sanitizer, store, toast } = await openNetworks();
  const joining = store.join({ hotSpotName: 'Corner Café', hotSpotPwd: '', authMode: 0 });
  await waitUntil(() => sanitizer.accessory.isJoining);
  AppEventBus.emit('onReceiveData', {
    cmd: ble.CMD_SEND_WIFI_INFO_ACK,
    data: { retCode: SanitizerReturnCode.WIFI_JOIN_PENDING, dataType: 1, result: 1 },
    msgType: ble.MSG_TYPE.BLE,
  });
  await joining;
  expect(toast()).toBe(text('connectSuccessMsg'));
});

test('whoever waits in vain for the base to join is told', async () => {
  const { sanitizer, store, toast } = await openNetworks();
  freezeTime();
  sanitizer.faults = { silent: true };
  await fastForward(store.join({ hotSpotName: 'Library', hotSpotPwd: '', authMode: 0 }));
  expect(toast()).toBe(text('connectFailedMsg'));
});

test('a network that hides is typed in, and what was typed can be corrected', async () => {
  const { press, shows, steps } = await open(true);
  await shows('Library');
  await press(strings('sanitizerWiFiListPage.manualAddWifiTitle'));
  const [, , params] = steps.at(-1) as ['navigate', string, { join: () => unknown }];
  const join = jest.fn(params.join);
  const form = openScreen(SanitizerWiFiSetPage, { join });
  const name = strings('sanitizerWiFiSetPage.networkNameInputPlaceholder');
  await form.press(strings('common.completeTxt'));
  await form.shows(name);
  await form.write('Attic', name);
  await form.write('attic-88', strings('sanitizerWiFiSetPage.passwordInputPlaceholder'));
  await form.press(strings('common.completeTxt'));
  form.close();
  const network = { hotSpotName: 'Attic', hotSpotPwd: 'attic-88', authMode: 1 };
  expect(join.mock.calls).toEqual([[network]]);
  await shows(text('connectFailedMsg'));
  await press('Attic');
  await screen.findByDisplayValue('attic-88');
});

test('the password of the present network serves again, but nobody gets to read it', async () => {
  const { sanitizer, card, press, shows, leads } = await open(false);
  await shows('Library');
  const [own] = screen.getAllByRole('button', { name: 'Maple Street 12' });
  own?.click();
  const field = await screen.findByPlaceholderText(
    strings('sanitizerWiFiListPage.passwordInputPlaceholder'),
  );
  expect(field).toHaveProperty('value', '');
  await press(text('connectButtonTitle'));
  await shows(text('connectSuccessMsg'));
  expect(sanitizer.accessory.network?.ssid).toBe('Maple Street 12');

  // From afar it would lose the network over which it hears of the next one.
  manageFromAfar(card);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await shows(strings('common.bleDisconnectErrorMsg'));
  await press(strings('common.confirmTxt'));
  await leads('goBack');
});

test('out of its base a sanitizer has no network to set', async () => {
  const { sanitizer, shows, leads } = await open(false);
  await shows('Library');
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.DAN_JI;
  sanitizer.notifyChange();
  await leads('goBack');
});
