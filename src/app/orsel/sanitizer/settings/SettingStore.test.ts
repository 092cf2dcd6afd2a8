/*
 * Runs settings stores against a simulated sanitizer, without rendering their pages.
 * `openSettingStore` signs in, connects and mounts a store; the tests then set faults on the
 * sanitizer and check the setting's value, the toast, the popup and the navigation calls. Tests
 * that depend on timeouts freeze the clock after this setup and move it on with `fastForward`.
 */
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
/**
 * Once time is frozen, this promise only resolves if the clock is moved on, as `fastForward` does.
 */
const delay = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

async function openSettingStore(sanitizerFaults: SanitizerFaults = {}) {
  const { card: deviceInfo, profile, sanitizer } = await signInWithSanitizer(app.world);
  await unwrap(sanitizers().connectOverBle(deviceInfo.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(deviceInfo));
  // Set after authentication, so that the first command affected is the read which the store sends
  // when it is mounted.
  sanitizer.faults = sanitizerFaults;
  const store = new SanitizerPowerUpStatePageStore();
  const opened = openStore(store);
  app.world.onEnd(opened.unmount);
  return { sanitizer, store, ...opened };
}

test('keeps the old value if the sanitizer does not answer, but accepts a late answer', async () => {
  const { sanitizer, store, toast } = await openSettingStore();
  // Waits for the initial read, so that the silence below affects only the change.
  await waitUntil(() => store.autoPowerOn.value === false);
  freezeTime();
  sanitizer.faults = { silent: true };
  await fastForward(store.autoPowerOn.request(true));
  expect([store.autoPowerOn.value, toast()]).toEqual([
    false,
    strings('sanitizerAutoCleanSettingPage.settingFailedMeg'),
  ]);
  // The late answer holds a return code but no value. The setting still becomes true, the value
  // requested before the timeout.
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

test('shows that a task was saved after the user stopped waiting, and saves the next change', async () => {
  const { sanitizer } = await openSettingStore();
  freezeTime();
  // Times are minutes since midnight: 8 * 60 = 480 is 08:00, and the change below to 420 is 07:00.
  const shutdownTask = taskFromDraft({ ...emptyDraft, on: 8 * 60 }, 0);
  const editor = new SanitizerShutdownSettingPageStore({
    shutdownTask,
    shutdownTaskList: () => [shutdownTask],
  });
  const { toast, navigationCalls, unmount } = openStore(editor);
  // Longer than the 4000 ms that the user waits, so the first answer is still outstanding when the
  // back key is pressed.
  sanitizer.faults = { delay: 4500 };
  editor.change({ on: 7 * 60 });
  const first = editor.save();
  // The user stops waiting. The loading indicator allows this after three seconds.
  await fastForward(delay(4000));
  overlayStack.handleBackKey();
  // The original value has to be sent again, because the sanitizer may no longer have it.
  editor.change({ on: 8 * 60 });
  const second = editor.save();
  await fastForward(first);
  // The toast names the time that was saved first, and the empty list shows that the late success
  // didn't close the editor.
  expect([toast(), navigationCalls]).toEqual([strings('done.saved', { name: '07:00' }), []]);

  // The editor closes while the second save is still running. Its result must be reported all the
  // same.
  unmount();
  await fastForward(second);
  expect(toast()).toBe(strings('done.saved', { name: '08:00' }));
  await fastForward(waitUntil(() => toast() === undefined));
  // The only task: its slot, 2 = enabled, 0 = turns the sanitizer on, hour, minute.
  expect([...sanitizer.timetable.encodePage(0, 30)].slice(0, 5)).toEqual([0, 2, 0, 8, 0]);
});

test('closes all settings screens when the connection is lost, and shows a single message', async () => {
  const { sanitizer, store, navigationCalls, popup, pressPopupButton, toast } =
    await openSettingStore();
  // This store is mounted second, so it is the last one in `mountedStores` and has to show the
  // popup.
  const upperStore = new SanitizerPowerUpStatePageStore();
  app.world.onEnd(openStore(upperStore).unmount);
  await waitUntil(
    () => store.autoPowerOn.value === false && upperStore.autoPowerOn.value === false,
  );
  sanitizer.faults = { commandsUntilDisconnect: 0 };
  // The lower store sends the command that loses the connection, although the popup comes from the
  // upper one. No failure toast may appear beside the popup, and the value stays false.
  await store.autoPowerOn.request(true);
  expect([popup()?.content, toast(), store.autoPowerOn.value]).toEqual([
    strings('common.bleDisconnectErrorMsg'),
    undefined,
    false,
  ]);
  pressPopupButton(strings('common.confirmTxt'));
  // Going back from the lowest screen closes those above it too.
  expect(navigationCalls).toEqual([['goBack']]);
});

test('shows an error and closes the screen if the current value cannot be read', async () => {
  const { popup, pressPopupButton, navigationCalls } = await openSettingStore({
    refusesNextCommand: true,
  });
  // Opening the store doesn't wait for its initial read, so the popup can appear later.
  await waitUntil(() => popup() !== undefined);
  expect(popup()?.content).toBe(strings('sanitizerAutoCleanSettingPage.getSettingErrorPopContent'));
  pressPopupButton(strings('common.confirmTxt'));
  // The screen closes through the popup's button, and `goBack` is called just once.
  expect(navigationCalls).toEqual([['goBack']]);
});
