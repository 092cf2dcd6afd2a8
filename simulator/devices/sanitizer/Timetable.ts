import { EffectType, TaskType } from '@orsel/sanitizer/logic/records/ShutdownTask';
import type { Clock } from '../../world/Clock';

const MINUTE = 60_000;
const TASK_LENGTH = 8;
const EVERY_WEEK = 0x80;

interface Task {
  readonly bytes: Buffer;
  /** How often it still switches the sanitizer, for one that doesn't run every week. */
  left: number;
}

/**
 * When a sanitizer switches itself on and off. A task has eight bytes: slot, effect, type, hour and
 * minute for on, the same for off, and the days, a bit each from Sunday on.
 */
export class Timetable {
  /** By how much the sanitizer's own clock differs from the world's; nothing until it has been set. */
  private offset: number | undefined;
  private readonly tasks = new Map<number, Task>();
  private stop = () => {};

  constructor(
    private readonly clock: Clock,
    private readonly switchPower: (isOn: boolean) => void,
  ) {}

  get hasClock(): boolean {
    return this.offset !== undefined;
  }

  /** `time`: in UTC it reads like what the clock is set to. */
  setClock(time: number) {
    this.offset = time - this.clock.now();
    this.scheduleNextCheck();
  }

  encodePage(start: number, count: number): Buffer {
    const bySlot = [...this.tasks].sort(([one], [other]) => one - other);
    return Buffer.concat(bySlot.slice(start, start + count).map(([, { bytes }]) => bytes));
  }

  set(content: Buffer) {
    const bytes = Buffer.from(content.subarray(0, TASK_LENGTH));
    const [slot = 0, effect, type] = bytes;
    if (effect === EffectType.DELETED) {
      this.tasks.delete(slot);
    } else {
      this.tasks.set(slot, { bytes, left: type === TaskType.BOTH ? 2 : 1 });
    }
    this.scheduleNextCheck();
  }

  /** Looks once a minute, for as long as there is something to do. */
  private scheduleNextCheck() {
    this.stop();
    if (this.offset === undefined || !this.enabled.length) {
      return;
    }
    const time = this.clock.now() + this.offset;
    this.stop = this.clock.schedule(MINUTE - (time % MINUTE), () => {
      this.runDueTasks(new Date(this.clock.now() + (this.offset ?? 0)));
      this.scheduleNextCheck();
    });
  }

  /** `time`: as above. */
  private runDueTasks(time: Date) {
    const isNow = (hour = 0, minute = 0) =>
      time.getUTCHours() === hour && time.getUTCMinutes() === minute;
    for (const task of this.enabled) {
      const [, , type, onHour, onMinute, offHour, offMinute, days = 0] = task.bytes;
      const isOn = type !== TaskType.POWER_OFF && isNow(onHour, onMinute);
      const isOff = type !== TaskType.POWER_ON && isNow(offHour, offMinute);
      const isWeekly = (days & EVERY_WEEK) !== 0;
      if ((isOn || isOff) && (!isWeekly || days & (1 << time.getUTCDay()))) {
        task.left -= isWeekly ? 0 : 1;
        if (task.left === 0) {
          task.bytes[1] = EffectType.DISABLED;
        }
        this.switchPower(isOn);
      }
    }
  }

  private get enabled() {
    return [...this.tasks.values()].filter(({ bytes }) => bytes[1] === EffectType.ENABLED);
  }
}
