import { serverTime } from '@platform/serverTime';
import { EffectType, type ShutdownTask, TaskType } from './records/ShutdownTask';

// Finds tasks that would turn the sanitizer on and off in the same minute. `week` has a flag for each day,
// from Sunday on. If no flag is set, the task runs once.

type Days = readonly number[];

/** True if one of `tasks` would turn the sanitizer off at the time of the power-on. */
export function checkPowerOnTimeIsConflict(
  week: Days | undefined,
  powerOnMinuteOfDay: number,
  tasks: readonly ShutdownTask[],
): boolean {
  const tasksAtSameTime = tasks.filter(
    ({ taskType, powerOffHour, powerOffMinute }) =>
      taskType !== TaskType.POWER_ON && powerOffHour * 60 + powerOffMinute === powerOnMinuteOfDay,
  );
  return runsOnSameDay(week, powerOnMinuteOfDay, tasksAtSameTime);
}

/** True if one of `tasks` would turn the sanitizer on at the time of the power-off. */
export function checkPowerOffTimeIsConflict(
  week: Days | undefined,
  powerOffMinuteOfDay: number,
  tasks: readonly ShutdownTask[],
): boolean {
  const tasksAtSameTime = tasks.filter(
    ({ taskType, powerOnHour, powerOnMinute }) =>
      taskType !== TaskType.POWER_OFF && powerOnHour * 60 + powerOnMinute === powerOffMinuteOfDay,
  );
  return runsOnSameDay(week, powerOffMinuteOfDay, tasksAtSameTime);
}

/** All `tasks` are for `minuteOfDay`. A one-time task runs at the next occurrence of this time. */
function runsOnSameDay(week: Days = [], minuteOfDay: number, tasks: readonly ShutdownTask[]) {
  const oneTimeDay = nextWeekdayAt(minuteOfDay);
  const isOnce = !week.some(Boolean);
  const runsOn = (day: number) => (isOnce ? day === oneTimeDay : !!week[day]);
  return tasks.some(
    (task) =>
      task.effectType === EffectType.ENABLED &&
      ((!task.isRepeat && runsOn(oneTimeDay)) ||
        task.week.some((flag, day) => flag && runsOn(day))),
  );
}

/** The weekday on which `minuteOfDay` occurs next. Sunday is 0. */
function nextWeekdayAt(minuteOfDay: number): number {
  const now = new Date(serverTime());
  const isOver = minuteOfDay <= now.getHours() * 60 + now.getMinutes();
  return (now.getDay() + Number(isOver)) % 7;
}
