import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { strings } from '@orsel/i18n/strings';
import type { ShutdownTask } from '../../logic/records/ShutdownTask';
import { draftFromTask, type Week } from './TaskDraft';

const dayNames = [
  'sanitizerShutdownListPage.day0',
  'sanitizerShutdownListPage.day1',
  'sanitizerShutdownListPage.day2',
  'sanitizerShutdownListPage.day3',
  'sanitizerShutdownListPage.day4',
  'sanitizerShutdownListPage.day5',
  'sanitizerShutdownListPage.day6',
] as const;

const WORKDAYS = '0,1,1,1,1,1,0';

/** The names of the weekdays, starting with Sunday. */
export const weekdays = () => dayNames.map((name) => strings(name));

export function weekText(week: Week): string {
  if (week.every(Boolean)) {
    return strings('sanitizerShutdownListPage.everyDay');
  }
  if (String(week) === WORKDAYS) {
    return strings('sanitizerShutdownListPage.mondayToFriday');
  }
  return weekdays()
    .filter((_, day) => week[day])
    .join(' ');
}

export const onceText = () => strings('sanitizerShutdownListPage.onlyOnce');

export const timeText = (minute: number) =>
  `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`;

export function describeTask(task: ShutdownTask): { time: string; description: string } {
  const { week, on, off } = draftFromTask(task);
  const times = [on, off].filter((minute) => minute !== undefined).map(timeText);
  const days = task.isRepeat ? weekText(week) : onceText();
  return { time: times.join(' - '), description: `${actionText(on, off)} | ${days}` };
}

function actionText(on: number | undefined, off: number | undefined): string {
  if (on === undefined) {
    return strings('sanitizerShutdownListPage.powerOffTitle');
  }
  return off === undefined
    ? strings('sanitizerShutdownListPage.powerOnTitle')
    : strings('sanitizerShutdownListPage.powerOnBucketTitle');
}
