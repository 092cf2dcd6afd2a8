import { EffectType, TaskType } from '@orsel/sanitizer/logic/records/ShutdownTask';
import type { Clock } from '../../world/Clock';

const MINUTE_MS = 60_000;
const TASK_LENGTH = 8;
const EVERY_WEEK = 0x80;

interface Task {
  readonly bytes: Buffer;
  /** How many more times the task switches the sanitizer. Not counted for weekly tasks. */
  remainingRuns: number;
}

/**
 * Switches a sanitizer on and off at scheduled times. A task has eight bytes: slot, effect (enabled, disabled
 * or deleted), type, hour and minute to switch on, hour and minute to switch off, and days. The days are bits
 * 0 (Sunday) to 6. Bit 7 repeats the task every week; without it, the task runs once and ignores the days.
 */
export class Timetable {
  /** Milliseconds from the world's clock to the sanitizer's. Undefined until the sanitizer's clock is set. */
  private offset: number | undefined;
  private readonly tasks = new Map<number, Task>();
  private cancelNextCheck = () => {};

  constructor(
    private readonly clock: Clock,
    private readonly switchPower: (isOn: boolean) => void,
  ) {}

  get hasClock(): boolean {
    return this.offset !== undefined;
  }

  /** `time`: a timestamp whose UTC fields show the local time. */
  setClock(time: number) {
    this.offset = time - this.clock.now();
    this.scheduleNextCheck();
  }

  encodePage(start: number, count: number): Buffer {
    const bySlot = [...this.tasks].sort(([one], [other]) => one - other);
    return Buffer.concat(bySlot.slice(start, start + count).map(([, { bytes }]) => bytes));
  }

  setTask(content: Buffer) {
    const bytes = Buffer.from(content.subarray(0, TASK_LENGTH));
    const [slot = 0, effect, type] = bytes;
    if (effect === EffectType.DELETED) {
      this.tasks.delete(slot);
    } else {
      this.tasks.set(slot, { bytes, remainingRuns: type === TaskType.BOTH ? 2 : 1 });
    }
    this.scheduleNextCheck();
  }

  /** Checks for due tasks every minute, as long as any task is enabled. */
  private scheduleNextCheck() {
    this.cancelNextCheck();
    if (this.offset === undefined || !this.enabledTasks.length) {
      return;
    }
    const time = this.clock.now() + this.offset;
    this.cancelNextCheck = this.clock.schedule(MINUTE_MS - (time % MINUTE_MS), () => {
      this.runDueTasks(new Date(this.clock.now() + (this.offset ?? 0)));
      this.scheduleNextCheck();
    });
  }

  /** The UTC fields of `time` show the sanitizer's local time. */
  private runDueTasks(time: Date) {
    const isCurrentMinute = (hour = 0, minute = 0) =>
      time.getUTCHours() === hour && time.getUTCMinutes() === minute;
    for (const task of this.enabledTasks) {
      const [, , type, onHour, onMinute, offHour, offMinute, days = 0] = task.bytes;
      const switchesOn = type !== TaskType.POWER_OFF && isCurrentMinute(onHour, onMinute);
      const switchesOff = type !== TaskType.POWER_ON && isCurrentMinute(offHour, offMinute);
      const isWeekly = (days & EVERY_WEEK) !== 0;
      if ((switchesOn || switchesOff) && (!isWeekly || days & (1 << time.getUTCDay()))) {
        task.remainingRuns -= isWeekly ? 0 : 1;
        if (task.remainingRuns === 0) {
          task.bytes[1] = EffectType.DISABLED;
        }
        this.switchPower(switchesOn);
      }
    }
  }

  private get enabledTasks() {
    return [...this.tasks.values()].filter(({ bytes }) => bytes[1] === EffectType.ENABLED);
  }
}
