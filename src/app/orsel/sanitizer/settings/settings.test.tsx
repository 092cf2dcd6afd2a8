/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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
const cleaning = (name: 'autoCleanErrorMsg' | 'autoDisinfectTitle' | 'settingFailedMeg') =>
  strings(`sanitizerAutoCleanSettingPage.${name}`);

/** Robin stands at their sanitizer, whose screen is open below. */
async function atSanitizer(deviceVersions = '1.2.0') {
  const { card, profile, sanitizer } = await signInWithSanitizer(app.world);
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  card.deviceVersions = deviceVersions;
  card.currentAccessory = sanitizer.accessory.kind;
  return { deviceInfo: card, sanitizer, fyjhDisplayName: 'Pure' };
}

/** Turns a wheel of the open picker to the option at this place. */
async function turn(place: number, wheel = 0) {
  const wheels = await screen.findAllByRole('radiogroup');
  fireEvent.scroll(wheels[wheel] as HTMLElement, { target: { scrollTop: place * 44 } });
}

const isOn = (name: string) =>
  screen.getByRole('switch', { name }).getAttribute('aria-checked') === 'true';

test('the voice and the language change when the sanitizer agrees', async () => {
  const { sanitizer, deviceInfo, fyjhDisplayName } = await atSanitizer();
  sanitizer.accessory.kind = DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  deviceInfo.currentAccessory = sanitizer.accessory.kind;
  const params = { deviceInfo, fyjhDisplayName, currentLanguageCode: 1 };
  const menu = openScreen(SanitizerSettingPage, params);
  const voice = strings('sanitizerSettingPage.voiceAssistantTitle');
  sanitizer.faults = {};
  await menu.press(/English/);
  await waitUntil(() => !screen.getByRole('switch').hasAttribute('aria-disabled'));
  sanitizer.faults = { refuses: true };
  await menu.press(voice);
  await menu.shows(cleaning('settingFailedMeg'));
  expect(isOn(voice)).toBe(false);
  await menu.press(voice);
  await waitUntil(() => sanitizer.switches.voice === 1 && isOn(voice));

  const [, , languages] = menu.steps.at(-1) as [string, string, object];
  menu.close();
  const choice = openScreen(SanitizerLanguageSettingPage, languages as never);
  await choice.press(save);
  await choice.shows(
    strings('sanitizerLanguageSettingPage.setLanguageWarnMsg', { language: 'English' }),
  );
  const pick = () => choice.press('简体中文');
  const isPicked = () =>
    screen.getByRole('radio', { name: '简体中文' }).getAttribute('aria-checked') === 'true';
  await pick();
  sanitizer.faults = { refuses: true };
  await choice.press(save);
  await choice.shows(strings('sanitizerLanguageSettingPage.setLanguageErrorPopContent'));
  expect([isPicked(), sanitizer.language]).toEqual([false, 1]);
  await choice.press(confirm);
  await pick();
  await choice.press(save);
  await waitUntil(() => sanitizer.language === 0 && isPicked());

  // Whoever changes their mind need not wait for the answer.
  sanitizer.faults = { delay: 300 };
  await choice.press('English');
  await choice.press(save);
  await pick();
  await choice.press(save);
  await waitUntil(() => sanitizer.language === 1);
  await waitUntil(() => sanitizer.language === 0);
});

test('other hours for cleaning leave the disinfections as they were set elsewhere', async () => {
  const { sanitizer, ...params } = await atSanitizer();
  sanitizer.cleaning = Buffer.of(0, 7, 30, 0, 0, 45, 1, 20, 60, 9, 21, 1);
  const { press, shows, leads } = openScreen(SanitizerAutoCleanSettingPage, params);
  await press('9:00');
  await turn(21);
  await press(confirm);
  await shows(cleaning('autoCleanErrorMsg'));
  await press('9:00');
  await turn(23);
  await press(confirm);
  await press(save);
  await leads('goBack');
  expect([...sanitizer.cleaning]).toEqual([0, 7, 30, 0, 0, 45, 1, 20, 60, 23, 21, 1]);
});

test('older firmware has the disinfections on the same page', async () => {
  const { sanitizer, ...params } = await atSanitizer('1.1.0');
  sanitizer.cleaning = Buffer.of(1, 8, 30, 0, 0, 45, 1, 20, 60, 9, 21);
  const { press, leads } = openScreen(SanitizerAutoCleanSettingPage, params);
  const row = (name: 'autoDisinfectCountTitle' | 'secondDisinfectTimeTitle') =>
    new RegExp(strings(`sanitizerAutoCleanSettingPage.${name}`));
  await press(row('secondDisinfectTimeTitle'));
  await turn(14);
  await press(confirm);
  await press(row('autoDisinfectCountTitle'));
  await turn(2);
  await press(confirm);
  await press(save);
  await leads('goBack');
  expect([...sanitizer.cleaning]).toEqual([1, 8, 30, 1, 14, 30, 1, 9, 30, 9, 21]);
});

test('disinfections are switched at once, and come back when the sanitizer refuses', async () => {
  const { sanitizer, ...params } = await atSanitizer();
  const { press, shows, leads } = openScreen(SanitizerAutoDisinfectSettingPage, params);
  const title = cleaning('autoDisinfectTitle');
  await shows('9:00');
  sanitizer.faults = { refuses: true };
  await press(title);
  expect(screen.queryByText('9:00')).toBeNull();
  await shows(cleaning('settingFailedMeg'));
  await press(save);
  await leads('goBack');
  await press(title);
  await waitUntil(() => !isOn(title) && sanitizer.cleaning[11] === 0);
});

test('quiet hours that nobody has set begin at nine in the evening', async () => {
  const { sanitizer, deviceInfo } = await atSanitizer();
  sanitizer.sleep = Buffer.of(0, 0, 0, 0);
  const params = { deviceInfo, type: 0 as const };
  const { press, shows, leads } = openScreen(SanitizerSleepModeSettingPage, params);
  await shows(strings('sanitizerSleepModeSettingPage.screenOff'));
  await press(strings('sanitizerSleepModeSettingPage.autoSleepModeTitle'));
  await shows('21:00');
  sanitizer.faults = { delay: 500 };
  await press(save);
  // What would be changed now would be lost.
  await shows(strings('common.hubLoadingTitle'));
  await leads('goBack');
  expect([...sanitizer.sleep]).toEqual([1, 21, 9, 0]);
});

const workdays = [0, 1, 1, 1, 1, 1, 0];
const half = 7 * 60 + 30;

test('times are listed whole, and one that another opposes is not switched on', async () => {
  const { sanitizer, deviceInfo } = await atSanitizer();
  const tasks = [
    { ...taskFromDraft({ week: workdays, on: half }, 0), effectType: EffectType.DISABLED },
    taskFromDraft({ week: [0, 1, 0, 0, 0, 0, 0], off: half }, 1),
    ...Array.from({ length: 12 }, (_, at) =>
      taskFromDraft({ week: workdays, on: 600 + at }, at + 2),
    ),
  ];
  for (const task of tasks) {
    await sanitizers().setAutoShutdownSetting(task);
  }
  await waitUntil(() => sanitizer.timetable.encodePage(0, 30).length === 14 * 8);
  const { press, shows } = openScreen(SanitizerShutdownListPage, { deviceInfo });
  await shows('10:00');
  const [first] = screen.getAllByRole('switch', { name: '07:30' });
  first?.click();
  await shows(/冲突，无法开启此任务/);
  await press(confirm);

  sanitizer.faults = { refuses: true };
  await press('10:00');
  await shows(strings('sanitizerShutdownListPage.changeTaskStateFailedMsg'));
  expect(isOn('10:00')).toBe(true);
  await press('10:00');
  await waitUntil(
    () => !isOn('10:00') && sanitizer.timetable.encodePage(2, 1)[1] === EffectType.DISABLED,
  );
});

test('a new time leaves alone the one that was saved just before, and is not listed yet', async () => {
  const { sanitizer, deviceInfo } = await atSanitizer();
  const { press, shows, steps } = openScreen(SanitizerShutdownListPage, { deviceInfo });
  await press(strings('sanitizerShutdownListPage.addButtonTitle'));
  await sanitizers().setAutoShutdownSetting(taskFromDraft({ week: workdays, on: half }, 0));
  await shows('07:30');
  const [, , params] = steps.at(-1) as ['navigate', string, never];
  const editor = new SanitizerShutdownSettingPageStore(params);
  openStore(editor);
  editor.change({ on: 600 });
  await editor.save();
  expect(sanitizer.timetable.encodePage(0, 30).length).toBe(2 * 8);
});

test('a time is changed, saved and deleted', async () => {
  const { sanitizer } = await atSanitizer();
  const shutdownTask = taskFromDraft({ week: workdays, on: half, off: half + 60 }, 3);
  const params = { shutdownTask, shutdownTaskList: () => [shutdownTask] };
  const editor = openScreen(SanitizerShutdownSettingPage, params);
  const on = new RegExp(strings('sanitizerShutdownSettingPage.powerOnTimeTitle'));
  await editor.press(on);
  await turn(8);
  await editor.press(confirm);
  await editor.press(save);
  await editor.shows(strings('sanitizerShutdownSettingPage.powerOnTimeIsSamePowerOffTime'));

  const [, reset] = await screen.findAllByRole('button', {
    name: strings('sanitizerShutdownSettingPage.removeButtonTitle'),
  });
  reset?.click();
  await editor.press(/周一至周五/);
  fireEvent.click(await screen.findByRole('checkbox', { name: '周日' }));
  await editor.press(confirm);
  await editor.shows('周日 周一 周二 周三 周四 周五');
  await editor.press(save);
  await editor.leads('goBack');
  expect([...sanitizer.timetable.encodePage(0, 30)]).toEqual([3, 2, 0, 8, 30, 0, 0, 0xbf]);

  await editor.press(strings('common.deleteTxt'));
  await waitUntil(() => sanitizer.timetable.encodePage(0, 30).length === 0);
});

test.each<[string, string | undefined, (sanitizer: Sanitizer) => void]>([
  [
    'is switched off',
    strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'),
    (sanitizer) => sanitizer.switchPower(false),
  ],
  [
    'is taken from its base',
    undefined,
    (sanitizer) => {
      sanitizer.accessory.kind = DEVICE_ACCESSORY_TYPE.DAN_JI;
      sanitizer.notifyChange();
    },
  ],
])('when the sanitizer %s, what can no longer be set closes', async (_, told, change) => {
  const { sanitizer, deviceInfo, fyjhDisplayName } = await atSanitizer();
  const params = { deviceInfo, fyjhDisplayName, currentLanguageCode: 1 };
  const menu = openScreen(SanitizerSettingPage, params);
  const hours = openScreen(SanitizerSleepModeSettingPage, { deviceInfo, type: 0 });
  await hours.shows(strings('sanitizerSleepModeSettingPage.screenOff'));
  change(sanitizer);
  await hours.leads('goBack');
  expect(menu.steps).toEqual(told ? [['goBack']] : []);
  if (told) {
    await menu.shows(told);
  }
});
