/*
 * Formats whole hours and lets the user pick one from a wheel.
 */
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';

export const hourText = (hour: number) => `${hour}:00`;

/**
 * The position of each text is its hour, so the index from the wheel needs no conversion: position
 * 21 is 21:00.
 */
const hours = Array.from({ length: 24 }, (_, hour) => hourText(hour));

export async function pickHour(page: BaseComponent, hour: number): Promise<number | undefined> {
  const indices = await showWheelPicker(page, {
    title: strings('sanitizerAutoCleanSettingPage.datePickerTitle'),
    wheels: [hours],
    selected: [hour],
  });
  // Undefined if the picker returns nothing; callers then keep their hour.
  return indices?.[0];
}
