import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { holdTime, quickly } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { robinsSanitizer } from '@orsel/testing/signInWithSanitizer';
import { reported } from '@orsel/testing/unwrap';
import { until } from '@orsel/testing/waitUntil';
import type { SanitizerTricks } from '@simulator/devices/sanitizer/Sanitizer';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import { SanitizerPowerUpStatePageStore } from './SanitizerPowerUpStatePageStore';
import { SanitizerShutdownSettingPageStore } from './schedule/SanitizerShutdownSettingPageStore';
import { emptyDraft, taskOf } from './schedule/TaskDraft';

const app = simulatedWorld();
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

async function open(tricks: SanitizerTricks = {}) {
  const { card: deviceInfo, profile, sanitizer } = await robinsSanitizer(app.world);
  await reported(sanitizers().connectNearby(deviceInfo.macAddr, profile));
  await reported(sanitizers().manageNearby(deviceInfo));
  sanitizer.tricks = tricks;
  const store = new SanitizerPowerUpStatePageStore();
  const opened = openStore(store);
  app.world.whenItEnds(opened.close);
  return { sanitizer, store, ...opened };
}

test('a silent sanitizer changes nothing, unless it answers later', async () => {
  const { sanitizer, store, toast } = await open();
  await until(() => store.returns.value === false);
  holdTime();
  sanitizer.tricks = { silent: true };
  await quickly(store.returns.request(true));
  expect([store.returns.value, toast()]).toEqual([
    false,
    strings('sanitizerAutoCleanSettingPage.settingFailedMeg'),
  ]);
  AppEventBus.emit('onReceiveData', {
    cmd: ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK,
    data: { retCode: 0 },
    msgType: ble.MSG_TYPE.BLE,
  });
  expect([store.returns.value, toast()]).toEqual([
    true,
    strings('sanitizerPowerUpStatePage.settingSuccessMeg'),
  ]);
});

test('an order that nobody waits for is told by its name, and the next one holds', async () => {
  const { sanitizer } = await open();
  holdTime();
  const shutdownTask = taskOf({ ...emptyDraft, on: 8 * 60 }, 0);
  const editor = new SanitizerShutdownSettingPageStore({
    shutdownTask,
    shutdownTaskList: () => [shutdownTask],
  });
  const { toast, steps, close } = openStore(editor);
  sanitizer.tricks = { delay: 4500 };
  editor.change({ on: 7 * 60 });
  const first = editor.save();
  await quickly(pause(4000));
  overlayStack.takeBackKey();
  // As it was, which the sanitizer by now may not have any more.
  editor.change({ on: 8 * 60 });
  const second = editor.save();
  await quickly(first);
  expect([toast(), steps]).toEqual([strings('done.saved', { name: '07:00' }), []]);

  // Also whoever has left hears of it.
  close();
  await quickly(second);
  expect(toast()).toBe(strings('done.saved', { name: '08:00' }));
  await quickly(until(() => toast() === undefined));
  expect([...sanitizer.timetable.page(0, 30)].slice(0, 5)).toEqual([0, 2, 0, 8, 0]);
});

test('with the link all settings close; what was under way says nothing more', async () => {
  const { sanitizer, store, steps, popup, press, toast } = await open();
  const above = new SanitizerPowerUpStatePageStore();
  app.world.whenItEnds(openStore(above).close);
  await until(() => store.returns.value === false && above.returns.value === false);
  sanitizer.tricks = { breaksAt: 0 };
  await store.returns.request(true);
  expect([popup()?.content, toast(), store.returns.value]).toEqual([
    strings('common.bleDisconnectErrorMsg'),
    undefined,
    false,
  ]);
  press(strings('common.confirmTxt'));
  // That takes those above with it.
  expect(steps).toEqual([['goBack']]);
});

test('without a value to show the user is told, and leaves', async () => {
  const { popup, press, steps } = await open({ refuses: true });
  await until(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
  press(strings('common.confirmTxt'));
  expect(steps).toEqual([['goBack']]);
});
