import { serverTime } from '@platform/serverTime';
import { EffectType, type ShutdownTask, TaskType } from './records/ShutdownTask';

// A sanitizer can't switch itself on and off in the same minute. Each check gets the days and the
// minute of the day of a task that is to be enabled, and the tasks that the sanitizer has already.

type Days = readonly number[];

export function checkPowerOnTimeIsConflict(
  week: Days | undefined,
  powerOnMinuteOfDay: number,
  tasks: readonly ShutdownTask[],
): boolean {
  const atThatTime = tasks.filter(
    ({ taskType, powerOffHour, powerOffMinute }) =>
      taskType !== TaskType.POWER_ON && powerOffHour * 60 + powerOffMinute === powerOnMinuteOfDay,
  );
  return runsOnSameDay(week, powerOnMinuteOfDay, atThatTime);
}

export function checkPowerOffTimeIsConflict(
  week: Days | undefined,
  powerOffMinuteOfDay: number,
  tasks: readonly ShutdownTask[],
): boolean {
  const atThatTime = tasks.filter(
    ({ taskType, powerOnHour, powerOnMinute }) =>
      taskType !== TaskType.POWER_OFF && powerOnHour * 60 + powerOnMinute === powerOffMinuteOfDay,
  );
  return runsOnSameDay(week, powerOffMinuteOfDay, atThatTime);
}

/** All of them run at the same time, so those that run once do it on the same day. */
function runsOnSameDay(week: Days = [], minuteOfDay: number, tasks: readonly ShutdownTask[]) {
  const once = nextDayWith(minuteOfDay);
  const isOnce = !week.some(Boolean);
  const runs = (day: number) => (isOnce ? day === once : !!week[day]);
  return tasks.some(
    (task) =>
      task.effectType === EffectType.ENABLED &&
      ((!task.isRepeat && runs(once)) || task.week.some((flag, day) => flag && runs(day))),
  );
}

/** Today while the time is still to come. */
function nextDayWith(minuteOfDay: number): number {
  const now = new Date(serverTime());
  const isOver = minuteOfDay <= now.getHours() * 60 + now.getMinutes();
  return (now.getDay() + Number(isOver)) % 7;
}
