import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { SanitizerFaults } from '@simulator/devices/sanitizer/Sanitizer';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';
import { SanitizerPowerUpStatePageStore } from './SanitizerPowerUpStatePageStore';
import { SanitizerShutdownSettingPageStore } from './schedule/SanitizerShutdownSettingPageStore';
import { emptyDraft, taskFromDraft } from './schedule/TaskDraft';

const app = simulatedWorld();
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

async function open(tricks: SanitizerFaults = {}) {
  const { card: deviceInfo, profile, sanitizer } = await signInWithSanitizer(app.world);
  await unwrap(sanitizers().connectOverBle(deviceInfo.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(deviceInfo));
  sanitizer.faults = tricks;
  const store = new SanitizerPowerUpStatePageStore();
  const opened = openStore(store);
  app.world.onEnd(opened.close);
  return { sanitizer, store, ...opened };
}

test('a silent sanitizer changes nothing, unless it answers later', async () => {
  const { sanitizer, store, toast } = await open();
  await waitUntil(() => store.autoPowerOn.value === false);
  freezeTime();
  sanitizer.faults = { silent: true };
  await fastForward(store.autoPowerOn.request(true));
  expect([store.autoPowerOn.value, toast()]).toEqual([
    false,
    strings('sanitizerAutoCleanSettingPage.settingFailedMeg'),
  ]);
  AppEventBus.emit('onReceiveData', {
    cmd: ble.CMD_SET_POWER_UP_AUTO_TURN_ON_ACK,
    data: { retCode: 0 },
    msgType: ble.MSG_TYPE.BLE,
  });
  expect([store.autoPowerOn.value, toast()]).toEqual([
    true,
    strings('sanitizerPowerUpStatePage.settingSuccessMeg'),
  ]);
});

test('an order that nobody waits for is told by its name, and the next one holds', async () => {
  const { sanitizer } = await open();
  freezeTime();
  const shutdownTask = taskFromDraft({ ...emptyDraft, on: 8 * 60 }, 0);
  const editor = new SanitizerShutdownSettingPageStore({
    shutdownTask,
    shutdownTaskList: () => [shutdownTask],
  });
  const { toast, steps, close } = openStore(editor);
  sanitizer.faults = { delay: 4500 };
  editor.change({ on: 7 * 60 });
  const first = editor.save();
  await fastForward(pause(4000));
  overlayStack.handleBackKey();
  // As it was, which the sanitizer by now may not have any more.
  editor.change({ on: 8 * 60 });
  const second = editor.save();
  await fastForward(first);
  expect([toast(), steps]).toEqual([strings('done.saved', { name: '07:00' }), []]);

  // Also whoever has left hears of it.
  close();
  await fastForward(second);
  expect(toast()).toBe(strings('done.saved', { name: '08:00' }));
  await fastForward(waitUntil(() => toast() === undefined));
  expect([...sanitizer.timetable.encodePage(0, 30)].slice(0, 5)).toEqual([0, 2, 0, 8, 0]);
});

test('with the link all settings close; what was under way says nothing more', async () => {
  const { sanitizer, store, steps, popup, press, toast } = await open();
  const above = new SanitizerPowerUpStatePageStore();
  app.world.onEnd(openStore(above).close);
  await waitUntil(() => store.autoPowerOn.value === false && above.autoPowerOn.value === false);
  sanitizer.faults = { disconnectsAt: 0 };
  await store.autoPowerOn.request(true);
  expect([popup()?.content, toast(), store.autoPowerOn.value]).toEqual([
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
  await waitUntil(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
  press(strings('common.confirmTxt'));
  expect(steps).toEqual([['goBack']]);
});
