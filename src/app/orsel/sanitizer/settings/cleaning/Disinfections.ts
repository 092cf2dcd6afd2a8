import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';
import { action, observableRef } from 'mobx';
import type { CleaningTimes } from '../../logic/records/CleaningTimes';
import { pickHour } from '../hours/pickHour';

const counts = [1, 2, 3];
/** Minutes. */
const durations = [15, 30, 45, 60, 75, 90, 105, 120];
/** Of a disinfection that has just been added. */
const DEFAULT_HOUR = 9;
const ON = 1;

interface Plan {
  /** When they begin: one to three whole hours. */
  readonly hours: readonly number[];
  /** Minutes of each. */
  readonly duration: number;
}

/** How often, when and for how long a sanitizer disinfects the air each day by itself. */
export class Disinfections {
  /** Nothing until the sanitizer has told it. */
  @observableRef accessor plan: Plan | undefined;

  constructor(private readonly store: BasePageStore) {}

  @action setTimes(times: CleaningTimes): void {
    const { secondDisinfectStatus, thirdDisinfectStatus } = times;
    this.plan = {
      hours: [
        // There is always one.
        times.firstDisinfectTime,
        ...(secondDisinfectStatus === ON ? [times.secondDisinfectTime] : []),
        ...(thirdDisinfectStatus === ON ? [times.thirdDisinfectTime] : []),
      ],
      duration: times.firstDisinfectDuration,
    };
  }

  readonly pickCount = async (): Promise<void> => {
    const hours = this.plan?.hours ?? [];
    const count = await this.pickNumber('countPickerTitle', 'countTitle', counts, hours.length);
    if (count !== undefined) {
      this.change({ hours: Array.from({ length: count }, (_, at) => hours[at] ?? DEFAULT_HOUR) });
    }
  };

  /** `place`: which of them, from 0. */
  readonly pickStart = async (place: number): Promise<void> => {
    const hours = this.plan?.hours ?? [];
    const picked = await pickHour(this.store.pageView, hours[place] ?? DEFAULT_HOUR);
    if (picked !== undefined) {
      this.change({ hours: hours.map((hour, at) => (at === place ? picked : hour)) });
    }
  };

  readonly pickDuration = async (): Promise<void> => {
    const present = this.plan?.duration;
    const duration = await this.pickNumber(
      'durationPickerTitle',
      'minuteTitle',
      durations,
      present,
    );
    if (duration !== undefined) {
      this.change({ duration });
    }
  };

  @action private change(changes: Partial<Plan>) {
    this.plan = this.plan && { ...this.plan, ...changes };
  }

  private async pickNumber(
    title: 'countPickerTitle' | 'durationPickerTitle',
    unit: 'countTitle' | 'minuteTitle',
    numbers: readonly number[],
    present: number | undefined,
  ): Promise<number | undefined> {
    const places = await showWheelPicker(this.store.pageView, {
      title: strings(`sanitizerAutoCleanSettingPage.${title}`),
      wheels: [numbers.map((value) => strings(`sanitizerAutoCleanSettingPage.${unit}`, { value }))],
      // Other apps may have set another number.
      selected: [Math.max(numbers.indexOf(present ?? 0), 0)],
    });
    return places && numbers[places[0] ?? 0];
  }
}
