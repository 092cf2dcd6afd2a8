/*
 * Maps an air quality level to its text and to one of two colors. The three exported functions
 * share one lookup, so text and color for the same level belong together.
 */
import { type StringKey, strings } from '@orsel/i18n/strings';

interface AirLevel {
  readonly textKey: StringKey;
  /**
   * The two colors are equal for levels 0 to 2 and differ from level 3 on, where PM2.5 gets
   * `#D2463C` and the other reading `#ED6F21`.
   */
  readonly colors: readonly [pm25: string, accessoryReading: string];
}

/** For level 5 and for unknown levels. */
const WORST: AirLevel = {
  textKey: 'sanitizerDeviceDetailPage.airQualityHeavilyPolluted',
  colors: ['#8C2832', '#E84026'],
};

/** From level 0, the best air quality, to level 4. */
const levels: readonly AirLevel[] = [
  { textKey: 'sanitizerDeviceDetailPage.airQualityExcellent', colors: ['#64BB5C', '#64BB5C'] },
  { textKey: 'sanitizerDeviceDetailPage.airQualityWell', colors: ['#F7CE00', '#F7CE00'] },
  { textKey: 'sanitizerDeviceDetailPage.airQualityLightPollution', colors: ['#F9A01E', '#F9A01E'] },
  {
    textKey: 'sanitizerDeviceDetailPage.airQualityModeratelyPolluted',
    colors: ['#D2463C', '#ED6F21'],
  },
  { textKey: 'sanitizerDeviceDetailPage.airQualityHeavyPollution', colors: ['#7C2380', '#E64566'] },
];

/**
 * An undefined level becomes index 5, one past the end of the list, and so gives `WORST`, just as
 * 5, 6 or -1 do.
 */
const airLevel = (level: number | undefined) => levels[level ?? levels.length] ?? WORST;

/** Without the spaces around the English texts. */
export const airLevelText = (level: number | undefined) => strings(airLevel(level).textKey).trim();
export const pm25Color = (level: number | undefined) => airLevel(level).colors[0];
export const readingColor = (level: number | undefined) => airLevel(level).colors[1];
