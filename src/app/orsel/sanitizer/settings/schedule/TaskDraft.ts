import { BleConstant as ble } from '../../logic/BleConstant';
import { EffectType, type ShutdownTask, TaskType } from '../../logic/records/ShutdownTask';
import { checkPowerOffTimeIsConflict, checkPowerOnTimeIsConflict } from '../../logic/taskConflicts';

/** Seven flags, 0 or 1, from Sunday on. */
export type Week = readonly number[];

/** The part of a task that the user edits. Times are minutes since midnight. */
export interface TaskDraft {
  /** Without any day, the task runs once. */
  readonly week: Week;
  readonly on?: number | undefined;
  readonly off?: number | undefined;
}

export const emptyDraft: TaskDraft = { week: [0, 0, 0, 0, 0, 0, 0] };

export function draftFromTask(task: ShutdownTask): TaskDraft {
  const { week, taskType } = task;
  const on = task.powerOnHour * 60 + task.powerOnMinute;
  const off = task.powerOffHour * 60 + task.powerOffMinute;
  return {
    week,
    on: taskType === TaskType.POWER_OFF ? undefined : on,
    off: taskType === TaskType.POWER_ON ? undefined : off,
  };
}

/** Saving a task also enables it. */
export function taskFromDraft({ week, on, off }: TaskDraft, index: number): ShutdownTask {
  const singleType = on === undefined ? TaskType.POWER_OFF : TaskType.POWER_ON;
  return {
    index,
    effectType: EffectType.ENABLED,
    taskType: on !== undefined && off !== undefined ? TaskType.BOTH : singleType,
    powerOnHour: hourOf(on),
    powerOnMinute: (on ?? 0) % 60,
    powerOffHour: hourOf(off),
    powerOffMinute: (off ?? 0) % 60,
    week,
    isRepeat: Number(week.some(Boolean)),
  };
}

const hourOf = (minute = 0) => Math.floor(minute / 60);

export const isSameDraft = (one: TaskDraft, other: TaskDraft) =>
  one.on === other.on && one.off === other.off && String(one.week) === String(other.week);

export const findFreeSlot = (
  tasks: readonly ShutdownTask[],
  savedSlots?: ReadonlySet<number>,
): number | undefined =>
  Array.from({ length: ble.SHUTDOWN_TASK_MAX_COUNT }, (_, slot) => slot).find(
    (slot) => !savedSlots?.has(slot) && tasks.every(({ index }) => index !== slot),
  );

/**
 * Returns which time of the draft conflicts with another task, if any. The sanitizer can't turn on and off in
 * the same minute.
 */
export function findConflictingAction(
  { week, on, off }: TaskDraft,
  others: readonly ShutdownTask[],
): 'on' | 'off' | undefined {
  if (on !== undefined && checkPowerOnTimeIsConflict(week, on, others)) {
    return 'on';
  }
  return off !== undefined && checkPowerOffTimeIsConflict(week, off, others) ? 'off' : undefined;
}

export const sortByTime = (tasks: readonly ShutdownTask[]): ShutdownTask[] =>
  tasks.toSorted((one, other) => firstTime(one) - firstTime(other));

function firstTime(task: ShutdownTask): number {
  const { on, off = 0 } = draftFromTask(task);
  return on ?? off;
}
