/*
 * Holds the start and end hour of a daily period and lets the user change one of them at a time. A
 * page store sets `hours` after loading and reads them when saving; before that, `pick` does
 * nothing.
 */
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { observableRef, runInAction } from 'mobx';
import { pickHour } from './pickHour';

interface Hours {
  readonly start: number;
  readonly end: number;
}

/** A period of each day, in whole hours. It may extend past midnight. */
export class Period {
  @observableRef accessor hours: Hours | undefined;

  constructor(private readonly store: BasePageStore) {}

  readonly pick = async (edge: keyof Hours): Promise<void> => {
    const { hours, store } = this;
    const hour = hours && (await pickHour(store.pageView, hours[edge]));
    if (!hours || hour === undefined) {
      return;
    }
    // Combines the picked hour with the other edge. With 21 to 9, picking 9 as the start would
    // give 9 to 9, which is refused, and the old hours stay. A start after the end is accepted.
    const [start, end] = edge === 'start' ? [hour, hours.end] : [hours.start, hour];
    if (start === end) {
      store.pageView.showHUDMessage(strings('sanitizerAutoCleanSettingPage.autoCleanErrorMsg'));
    } else {
      runInAction(() => {
        this.hours = { start, end };
      });
    }
  };
}
