import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { sanitizerFeatures } from '@simulator/sample/sanitizerFeatures';
import { DEVICE_ACCESSORY_TYPE } from '../logic/DEVICE_ACCESSORY_TYPE';
import { EffectType, TaskType } from '../logic/records/ShutdownTask';
import { getAvailableLanguages, getAvailableSettings } from './menu/availableSettings';
import { describeTask } from './schedule/describeTask';
import {
  draftFromTask,
  findConflictingAction,
  findFreeSlot,
  sortByTime,
  taskFromDraft,
} from './schedule/TaskDraft';

// DAN_JI: no accessory. XIAN_KONG: wired controllers in cars. DI_ZUO: table bases.
const { DAN_JI, XIAN_KONG, DI_ZUO, L5_DI_ZUO, R_M3_Ultra, NEW_XIAN_KONG } = DEVICE_ACCESSORY_TYPE;
const card = (currentAccessory: number) =>
  Object.assign(new CardDeviceInfoModel({}), {
    featuresProfile: sanitizerFeatures,
    currentAccessory,
  });

test.each([
  [DI_ZUO, '1.2.0', 'disinfection quietHours schedule powerUp'],
  [DI_ZUO, '1.1.0', 'quietHours schedule'],
  [R_M3_Ultra, '1.2.0', 'disinfection darkHours schedule powerUp voice'],
  [DAN_JI, '1.2.0', 'disinfection'],
  [L5_DI_ZUO, '1.2.0', 'disinfection'],
  [XIAN_KONG, '1.2.0', ''],
  [NEW_XIAN_KONG, '1.2.0', ''],
])(
  'accessory %i with firmware %s has the additional settings: %s',
  (accessory, version, additional) => {
    const [language, cleaning, ...others] = getAvailableSettings(card(accessory), version);
    expect([language, cleaning, others.join(' ')]).toEqual(['language', 'cleaning', additional]);
  },
);

test.each([
  ['1.2.0', [0, 1]],
  ['1.3.0', [0, 1, 2]],
])('firmware %s supports the languages %j', (version, codes) => {
  expect(getAvailableLanguages(card(DI_ZUO), version).map(({ Code }) => Code)).toEqual(codes);
  expect(getAvailableLanguages(new CardDeviceInfoModel({}), version)).toEqual([]);
});

const everyDay = [1, 1, 1, 1, 1, 1, 1];
const workdays = [0, 1, 1, 1, 1, 1, 0];
const mondays = [0, 1, 0, 0, 0, 0, 0];
const once = [0, 0, 0, 0, 0, 0, 0];
const morning = 7 * 60 + 5;
const evening = 22 * 60 + 10;

test.each([
  [{ week: everyDay, on: morning }, '07:05', '开机 | 每天'],
  [{ week: workdays, off: evening }, '22:10', '关机 | 周一至周五'],
  [{ week: [1, 1, 1, 1, 1, 0, 0], off: evening }, '22:10', '关机 | 周日 周一 周二 周三 周四'],
  [{ week: once, on: evening, off: morning }, '22:10 - 07:05', '开机时段 | 仅一次'],
])('describes the task %j as "%s" and "%s"', (draft, time, description) => {
  expect(describeTask(taskFromDraft(draft, 0))).toEqual({ time, description });
  expect(draftFromTask(taskFromDraft(draft, 0))).toEqual(draft);
});

test('gives a new task the first free slot, and sorts tasks by time', () => {
  const tasks = [0, 1, 3].map((slot) => taskFromDraft({ week: once, on: evening - slot }, slot));
  expect([findFreeSlot([]), findFreeSlot(tasks)]).toEqual([0, 2]);
  const early = taskFromDraft({ week: once, off: morning }, 2);
  expect(sortByTime([...tasks, early]).map(({ index }) => index)).toEqual([2, 3, 1, 0]);
  const full = Array.from({ length: 30 }, (_, slot) =>
    taskFromDraft({ week: once, on: evening }, slot),
  );
  expect([findFreeSlot(full.slice(0, 29)), findFreeSlot(full)]).toEqual([29, undefined]);
  expect(taskFromDraft({ week: everyDay, off: evening }, 2)).toEqual({
    index: 2,
    effectType: EffectType.ENABLED,
    taskType: TaskType.POWER_OFF,
    powerOnHour: 0,
    powerOnMinute: 0,
    powerOffHour: 22,
    powerOffMinute: 10,
    week: everyDay,
    isRepeat: 1,
  });
});

test.each([
  [{ week: everyDay, on: evening }, 'on'],
  [{ week: once, on: morning, off: morning + 1 }, undefined],
  [{ week: mondays, on: evening + 1, off: morning }, 'off'],
  [{ week: [1, 0, 0, 0, 0, 0, 1], on: evening, off: morning }, undefined],
])(
  'checks %j for a conflict with a weekday task from 07:05 to 22:10: %s',
  (draft, conflictingAction) => {
    const other = taskFromDraft({ week: workdays, on: morning, off: evening }, 0);
    expect(findConflictingAction(draft, [other])).toBe(conflictingAction);
    expect(
      findConflictingAction(draft, [{ ...other, effectType: EffectType.DISABLED }]),
    ).toBeUndefined();
  },
);
