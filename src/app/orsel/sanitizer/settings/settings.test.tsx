/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { DEVICE_ACCESSORY_TYPE } from '../logic/DEVICE_ACCESSORY_TYPE';
import { EffectType } from '../logic/records/ShutdownTask';
import { sanitizers } from '../logic/SanitizerLocalController';
import { SanitizerAutoCleanSettingPage } from './cleaning/SanitizerAutoCleanSettingPage';
import { SanitizerAutoDisinfectSettingPage } from './cleaning/SanitizerAutoDisinfectSettingPage';
import { SanitizerSleepModeSettingPage } from './hours/SanitizerSleepModeSettingPage';
import { SanitizerLanguageSettingPage } from './language/SanitizerLanguageSettingPage';
import { SanitizerSettingPage } from './menu/SanitizerSettingPage';
import { SanitizerShutdownListPage } from './schedule/SanitizerShutdownListPage';
import { SanitizerShutdownSettingPage } from './schedule/SanitizerShutdownSettingPage';
import { SanitizerShutdownSettingPageStore } from './schedule/SanitizerShutdownSettingPageStore';
import { taskFromDraft } from './schedule/TaskDraft';

const app = simulatedWorld();
const save = strings('common.saveTxt');
const confirm = strings('common.confirmTxt');
const cleaningText = (name: 'autoCleanErrorMsg' | 'autoDisinfectTitle' | 'settingFailedMeg') =>
  strings(`sanitizerAutoCleanSettingPage.${name}`);

async function connectToSanitizer(deviceVersions = '1.2.0') {
  const { card, profile, sanitizer } = await signInWithSanitizer(app.world);
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  card.deviceVersions = deviceVersions;
  card.currentAccessory = sanitizer.accessory.kind;
  return { deviceInfo: card, sanitizer, fyjhDisplayName: 'Pure' };
}

async function selectOption(index: number, wheel = 0) {
  const wheels = await screen.findAllByRole('radiogroup');
  // Each option is 44 high.
  fireEvent.scroll(wheels[wheel] as HTMLElement, { target: { scrollTop: index * 44 } });
}

const isOn = (name: string) =>
  screen.getByRole('switch', { name }).getAttribute('aria-checked') === 'true';

test('changes voice and language only if the sanitizer accepts the change', async () => {
  const { sanitizer, deviceInfo, fyjhDisplayName } = await connectToSanitizer();
  sanitizer.accessory.kind = DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  deviceInfo.currentAccessory = sanitizer.accessory.kind;
  sanitizer.switches.voice = 1;
  const params = { deviceInfo, fyjhDisplayName, currentLanguageCode: 1 };
  const menu = openScreen(SanitizerSettingPage, params);
  const voice = strings('sanitizerSettingPage.voiceAssistantTitle');
  // Opens the language screen, which is tested below.
  await menu.press(/English/);
  // Waits for the status, because the fault would otherwise affect the request for it.
  await waitUntil(() => isOn(voice));
  sanitizer.faults = { refusesNextCommand: true };
  await menu.press(voice);
  await menu.waitForText(cleaningText('settingFailedMeg'));
  expect(isOn(voice)).toBe(true);
  await menu.press(voice);
  await waitUntil(() => sanitizer.switches.voice === 0 && !isOn(voice));

  const [, , languageParams] = menu.navigationCalls.at(-1) as [string, string, object];
  menu.unmount();
  const languagePage = openScreen(SanitizerLanguageSettingPage, languageParams as never);
  await languagePage.press(save);
  await languagePage.waitForText(
    strings('sanitizerLanguageSettingPage.setLanguageWarnMsg', { language: 'English' }),
  );
  const pick = () => languagePage.press('简体中文');
  const isPicked = () =>
    screen.getByRole('radio', { name: '简体中文' }).getAttribute('aria-checked') === 'true';
  await pick();
  sanitizer.faults = { refusesNextCommand: true };
  await languagePage.press(save);
  await languagePage.waitForText(
    strings('sanitizerLanguageSettingPage.setLanguageErrorPopContent'),
  );
  expect([isPicked(), sanitizer.language]).toEqual([false, 1]);
  await languagePage.press(confirm);
  await pick();
  await languagePage.press(save);
  await waitUntil(() => sanitizer.language === 0 && isPicked());

  // The user can change the selection before the sanitizer answers.
  sanitizer.faults = { delay: 300 };
  await languagePage.press('English');
  await languagePage.press(save);
  await pick();
  await languagePage.press(save);
  await waitUntil(() => sanitizer.language === 1);
  await waitUntil(() => sanitizer.language === 0);
});

test('changes the cleaning hours without changing the disinfections', async () => {
  const { sanitizer, ...params } = await connectToSanitizer();
  // Three disinfections (on or off, hour, duration in minutes), the cleaning hours, and the switch for
  // disinfections.
  sanitizer.disinfectionAndCleaning = Buffer.of(0, 7, 30, 0, 0, 45, 1, 20, 60, 9, 21, 1);
  const { press, waitForText, expectNavigation } = openScreen(
    SanitizerAutoCleanSettingPage,
    params,
  );
  // The cleaning hours can't begin and end at the same time.
  await press('9:00');
  await selectOption(21);
  await press(confirm);
  await waitForText(cleaningText('autoCleanErrorMsg'));
  await press('9:00');
  await selectOption(23);
  await press(confirm);
  await press(save);
  await expectNavigation('goBack');
  expect([...sanitizer.disinfectionAndCleaning]).toEqual([
    0, 7, 30, 0, 0, 45, 1, 20, 60, 23, 21, 1,
  ]);
});

test('with older firmware, shows the disinfections and the cleaning hours on one screen', async () => {
  const { sanitizer, ...params } = await connectToSanitizer('1.1.0');
  sanitizer.disinfectionAndCleaning = Buffer.of(1, 8, 30, 0, 0, 45, 1, 20, 60, 9, 21);
  const { press, expectNavigation } = openScreen(SanitizerAutoCleanSettingPage, params);
  const row = (name: 'autoDisinfectCountTitle' | 'secondDisinfectTimeTitle') =>
    new RegExp(strings(`sanitizerAutoCleanSettingPage.${name}`));
  // The second disinfection is off, so the third one is listed as the second.
  await press(row('secondDisinfectTimeTitle'));
  await selectOption(14);
  await press(confirm);
  await press(row('autoDisinfectCountTitle'));
  await selectOption(2);
  await press(confirm);
  await press(save);
  await expectNavigation('goBack');
  // The added disinfection begins at 9:00. All have the duration of the first one.
  expect([...sanitizer.disinfectionAndCleaning]).toEqual([1, 8, 30, 1, 14, 30, 1, 9, 30, 9, 21]);
});

test('hides the disinfections as soon as they are turned off, and shows them again if the sanitizer refuses', async () => {
  const { sanitizer, ...params } = await connectToSanitizer();
  const { press, waitForText, expectNavigation } = openScreen(
    SanitizerAutoDisinfectSettingPage,
    params,
  );
  const title = cleaningText('autoDisinfectTitle');
  await waitForText('9:00');
  sanitizer.faults = { refusesNextCommand: true };
  await press(title);
  expect(screen.queryByText('9:00')).toBeNull();
  await waitForText(cleaningText('settingFailedMeg'));
  await press(save);
  await expectNavigation('goBack');
  // The screen is still open, because tests only record navigation calls.
  await press(title);
  // Byte 11 is the switch for disinfections.
  await waitUntil(() => !isOn(title) && sanitizer.disinfectionAndCleaning[11] === 0);
});

test('suggests quiet hours from 21:00 if none are set', async () => {
  const { sanitizer, deviceInfo } = await connectToSanitizer();
  sanitizer.sleep = Buffer.of(0, 0, 0, 0);
  const params = { deviceInfo, type: 0 as const };
  const { press, waitForText, expectNavigation } = openScreen(
    SanitizerSleepModeSettingPage,
    params,
  );
  await waitForText(strings('sanitizerSleepModeSettingPage.screenOff'));
  await press(strings('sanitizerSleepModeSettingPage.autoSleepModeTitle'));
  await waitForText('21:00');
  sanitizer.faults = { delay: 500 };
  await press(save);
  // The loading indicator prevents further changes, which would be lost.
  await waitForText(strings('common.hubLoadingTitle'));
  await expectNavigation('goBack');
  expect([...sanitizer.sleep]).toEqual([1, 21, 9, 0]);
});

const workdays = [0, 1, 1, 1, 1, 1, 0];
const halfPastSeven = 7 * 60 + 30;

test('lists all tasks, and does not enable one that conflicts with another', async () => {
  const { sanitizer, deviceInfo } = await connectToSanitizer();
  const tasks = [
    { ...taskFromDraft({ week: workdays, on: halfPastSeven }, 0), effectType: EffectType.DISABLED },
    taskFromDraft({ week: [0, 1, 0, 0, 0, 0, 0], off: halfPastSeven }, 1),
    ...Array.from({ length: 12 }, (_, at) =>
      taskFromDraft({ week: workdays, on: 600 + at }, at + 2),
    ),
  ];
  for (const task of tasks) {
    await sanitizers().setAutoShutdownSetting(task);
  }
  // 14 tasks of eight bytes each.
  await waitUntil(() => sanitizer.timetable.encodePage(0, 30).length === 14 * 8);
  const { press, waitForText } = openScreen(SanitizerShutdownListPage, { deviceInfo });
  await waitForText('10:00');
  const [first] = screen.getAllByRole('switch', { name: '07:30' });
  first?.click();
  await waitForText(/冲突，无法开启此任务/);
  await press(confirm);

  sanitizer.faults = { refusesNextCommand: true };
  await press('10:00');
  await waitForText(strings('sanitizerShutdownListPage.changeTaskStateFailedMsg'));
  expect(isOn('10:00')).toBe(true);
  await press('10:00');
  // Byte 1 of a task says whether it is enabled.
  await waitUntil(
    () => !isOn('10:00') && sanitizer.timetable.encodePage(2, 1)[1] === EffectType.DISABLED,
  );
});

test('saves a new task without overwriting one that was saved just before', async () => {
  const { sanitizer, deviceInfo } = await connectToSanitizer();
  const { press, waitForText, navigationCalls } = openScreen(SanitizerShutdownListPage, {
    deviceInfo,
  });
  await press(strings('sanitizerShutdownListPage.addButtonTitle'));
  await sanitizers().setAutoShutdownSetting(
    taskFromDraft({ week: workdays, on: halfPastSeven }, 0),
  );
  await waitForText('07:30');
  const [, , params] = navigationCalls.at(-1) as ['navigate', string, never];
  const editor = new SanitizerShutdownSettingPageStore(params);
  openStore(editor);
  editor.change({ on: 600 });
  await editor.save();
  expect(sanitizer.timetable.encodePage(0, 30).length).toBe(2 * 8);
});

test('saves two new tasks even if the sanitizer answers late', async () => {
  const { sanitizer, deviceInfo } = await connectToSanitizer();
  const { press, waitForText, navigationCalls } = openScreen(SanitizerShutdownListPage, {
    deviceInfo,
  });
  await waitForText(strings('sanitizerShutdownListPage.emptyTitle'));
  sanitizer.faults = { delay: 300 };
  for (const on of [600, 700]) {
    await press(strings('sanitizerShutdownListPage.addButtonTitle'));
    const [, , params] = navigationCalls.at(-1) as ['navigate', string, never];
    const editor = new SanitizerShutdownSettingPageStore(params);
    openStore(editor);
    editor.change({ on });
    editor.save();
  }
  await waitUntil(() => sanitizer.timetable.encodePage(0, 30).length === 2 * 8);
});

test('changes, saves and deletes a task', async () => {
  const { sanitizer } = await connectToSanitizer();
  const shutdownTask = taskFromDraft(
    { week: workdays, on: halfPastSeven, off: halfPastSeven + 60 },
    3,
  );
  const params = { shutdownTask, shutdownTaskList: () => [shutdownTask] };
  const editor = openScreen(SanitizerShutdownSettingPage, params);
  const on = new RegExp(strings('sanitizerShutdownSettingPage.powerOnTimeTitle'));
  await editor.press(on);
  await selectOption(8);
  await editor.press(confirm);
  await editor.press(save);
  await editor.waitForText(strings('sanitizerShutdownSettingPage.powerOnTimeIsSamePowerOffTime'));

  const [, reset] = await screen.findAllByRole('button', {
    name: strings('sanitizerShutdownSettingPage.removeButtonTitle'),
  });
  reset?.click();
  await editor.press(/周一至周五/);
  fireEvent.click(await screen.findByRole('checkbox', { name: '周日' }));
  await editor.press(confirm);
  await editor.waitForText('周日 周一 周二 周三 周四 周五');
  await editor.press(save);
  await editor.expectNavigation('goBack');
  // The task in slot 3 turns the sanitizer on at 8:30, from Sunday to Friday. The last byte contains a bit for
  // each weekday, and the highest bit for a repeated task.
  expect([...sanitizer.timetable.encodePage(0, 30)]).toEqual([3, 2, 0, 8, 30, 0, 0, 0xbf]);

  await editor.press(strings('common.deleteTxt'));
  await waitUntil(() => sanitizer.timetable.encodePage(0, 30).length === 0);
});

// When the sanitizer is turned off, the menu closes too, and shows the message in the second column. Without
// its accessory, the sanitizer has no quiet hours, but the menu stays open.
test.each<[string, string | undefined, (sanitizer: Sanitizer) => void]>([
  [
    'is turned off',
    strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'),
    (sanitizer) => sanitizer.switchPower(false),
  ],
  [
    'is removed from its accessory',
    undefined,
    (sanitizer) => {
      sanitizer.accessory.kind = DEVICE_ACCESSORY_TYPE.DAN_JI;
      sanitizer.notifyChange();
    },
  ],
])(
  'closes the settings that are no longer available when the sanitizer %s',
  async (_, message, change) => {
    const { sanitizer, deviceInfo, fyjhDisplayName } = await connectToSanitizer();
    const params = { deviceInfo, fyjhDisplayName, currentLanguageCode: 1 };
    const menu = openScreen(SanitizerSettingPage, params);
    const hours = openScreen(SanitizerSleepModeSettingPage, { deviceInfo, type: 0 });
    await hours.waitForText(strings('sanitizerSleepModeSettingPage.screenOff'));
    change(sanitizer);
    await hours.expectNavigation('goBack');
    expect(menu.navigationCalls).toEqual(message ? [['goBack']] : []);
    if (message) {
      await menu.waitForText(message);
    }
  },
);
