/*
 * Holds an editable copy of the daily disinfections, apart from what the sanitizer has stored.
 * `setTimes` fills `plan` from an answer of the sanitizer, the three pickers replace parts of it,
 * and a page store reads it when the user saves. Nothing here sends a command. Until `setTimes`
 * has run, the pickers leave `plan` undefined.
 */
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';
import { action, observableRef } from 'mobx';
import type { CleaningTimes } from '../../logic/records/CleaningTimes';
import { pickHour } from '../hours/pickHour';

const counts = [1, 2, 3];
/** Minutes. */
const durations = [15, 30, 45, 60, 75, 90, 105, 120];
/** The initial time of an additional disinfection. */
const DEFAULT_HOUR = 9;
const ON = 1;

interface Plan {
  /** The start of each disinfection, from 0 to 23. */
  readonly hours: readonly number[];
  /** Minutes per disinfection. */
  readonly duration: number;
}

/** A draft of the sanitizer's daily disinfections. */
export class Disinfections {
  /**
   * Each change assigns a new object, because the reference is what is observed. Changing a field
   * in place would not update the screen.
   */
  @observableRef accessor plan: Plan | undefined;

  constructor(private readonly store: BasePageStore) {}

  /**
   * The hours are packed without gaps. With a first time of 8, the second disinfection off and a
   * third time of 20, `hours` is [8, 20].
   */
  @action setTimes(times: CleaningTimes): void {
    const { secondDisinfectStatus, thirdDisinfectStatus } = times;
    this.plan = {
      hours: [
        // The app offers one to three disinfections, so it always shows the first.
        times.firstDisinfectTime,
        ...(secondDisinfectStatus === ON ? [times.secondDisinfectTime] : []),
        ...(thirdDisinfectStatus === ON ? [times.thirdDisinfectTime] : []),
      ],
      // The app sets the same duration for all disinfections.
      duration: times.firstDisinfectDuration,
    };
  }

  readonly pickCount = async (): Promise<void> => {
    const hours = this.plan?.hours ?? [];
    const count = await this.pickNumber('countPickerTitle', 'countTitle', counts, hours.length);
    if (count !== undefined) {
      // Keeps the times from the front and fills up with the default: for a count of 3, [8, 20]
      // becomes [8, 20, 9], and for a count of 1 it becomes [8].
      this.change({
        hours: Array.from({ length: count }, (_, hourIndex) => hours[hourIndex] ?? DEFAULT_HOUR),
      });
    }
  };

  readonly pickStart = async (index: number): Promise<void> => {
    const hours = this.plan?.hours ?? [];
    const picked = await pickHour(this.store.pageView, hours[index] ?? DEFAULT_HOUR);
    if (picked !== undefined) {
      // Replaces one entry in a copy. The entries keep their positions and aren't sorted, so each
      // row still shows its own disinfection.
      this.change({ hours: hours.map((hour, hourIndex) => (hourIndex === index ? picked : hour)) });
    }
  };

  readonly pickDuration = async (): Promise<void> => {
    const current = this.plan?.duration;
    const duration = await this.pickNumber(
      'durationPickerTitle',
      'minuteTitle',
      durations,
      current,
    );
    if (duration !== undefined) {
      this.change({ duration });
    }
  };

  /**
   * The pickers call this after an `await`, so the write to `plan` gets its own action here.
   * Without a plan there is nothing to merge the changes into, and it stays undefined.
   */
  @action private change(changes: Partial<Plan>) {
    this.plan = this.plan && { ...this.plan, ...changes };
  }

  /**
   * Translates between numbers and positions on the wheel. For the durations, a current 45 opens
   * the wheel at position 2, and position 3 returns 60. The result is undefined if the picker
   * returns nothing, and the callers then keep the plan.
   */
  private async pickNumber(
    titleKey: 'countPickerTitle' | 'durationPickerTitle',
    unitKey: 'countTitle' | 'minuteTitle',
    numbers: readonly number[],
    current: number | undefined,
  ): Promise<number | undefined> {
    // `indexOf` gives -1 for a number that isn't offered, such as 20 minutes, and `Math.max` turns
    // that into the first entry.
    const indices = await showWheelPicker(this.store.pageView, {
      title: strings(`sanitizerAutoCleanSettingPage.${titleKey}`),
      wheels: [
        numbers.map((value) => strings(`sanitizerAutoCleanSettingPage.${unitKey}`, { value })),
      ],
      selected: [Math.max(numbers.indexOf(current ?? 0), 0)],
    });
    return indices && numbers[indices[0] ?? 0];
  }
}
