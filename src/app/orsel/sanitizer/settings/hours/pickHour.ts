import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';

/** Whole hours, as a sanitizer knows them: "9:00". */
export const hourText = (hour: number) => `${hour}:00`;

const hours = Array.from({ length: 24 }, (_, hour) => hourText(hour));

/** Nothing when the user has picked none. */
export async function pickHour(page: BaseComponent, hour: number): Promise<number | undefined> {
  const places = await showWheelPicker(page, {
    title: strings('sanitizerAutoCleanSettingPage.datePickerTitle'),
    wheels: [hours],
    selected: [hour],
  });
  return places?.[0];
}
