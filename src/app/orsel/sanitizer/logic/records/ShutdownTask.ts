import type { DataReader } from '../protocol/DataReader';

/** A scheduled task. Despite its name, it can turn the sanitizer on, off, or both. */
export interface ShutdownTask {
  /** The sanitizer stores each task in a numbered slot, from 0 to `SHUTDOWN_TASK_MAX_COUNT` - 1. */
  readonly index: number;
  /** One of the `EffectType` constants. */
  readonly effectType: number;
  /** One of the `TaskType` constants. */
  readonly taskType: number;
  readonly powerOnHour: number;
  readonly powerOnMinute: number;
  readonly powerOffHour: number;
  readonly powerOffMinute: number;
  /** Seven flags, 0 or 1, from Sunday on. */
  readonly week: readonly number[];
  /** 1 if the task repeats every week on the flagged days, 0 if it runs once. */
  readonly isRepeat: number;
}

/** To delete a task, send it with `DELETED`. */
export const EffectType = { DELETED: 0, DISABLED: 1, ENABLED: 2 } as const;

export const TaskType = { POWER_ON: 0, POWER_OFF: 1, BOTH: 2 } as const;

export const TASK_LENGTH = 8;
/** The last byte of a task contains a bit for each weekday, followed by this bit for `isRepeat`. */
const REPEAT_BIT = 7;

export function readShutdownTask(data: DataReader): ShutdownTask {
  const task = {
    index: data.u8(),
    effectType: data.u8(),
    taskType: data.u8(),
    powerOnHour: data.u8(),
    powerOnMinute: data.u8(),
    powerOffHour: data.u8(),
    powerOffMinute: data.u8(),
  };
  const days = data.u8();
  return {
    ...task,
    week: Array.from({ length: REPEAT_BIT }, (_, day) => (days >> day) & 1),
    isRepeat: days >> REPEAT_BIT,
  };
}

export function encodeShutdownTask(task: ShutdownTask): number[] {
  return [
    task.index,
    task.effectType,
    task.taskType,
    task.powerOnHour,
    task.powerOnMinute,
    task.powerOffHour,
    task.powerOffMinute,
    task.week.reduce((days, flag, day) => days | (flag << day), task.isRepeat << REPEAT_BIT),
  ];
}
