import { type StringKey, strings } from '@orsel/i18n/strings';

interface AirLevel {
  readonly word: StringKey;
  /** Of dust, and of what an accessory measures. */
  readonly colors: readonly [dust: string, reading: string];
}

const WORST: AirLevel = {
  word: 'sanitizerDeviceDetailPage.airQualityHeavilyPolluted',
  colors: ['#8C2832', '#E84026'],
};

/** From 0 for the best air on. */
const levels: readonly AirLevel[] = [
  { word: 'sanitizerDeviceDetailPage.airQualityExcellent', colors: ['#64BB5C', '#64BB5C'] },
  { word: 'sanitizerDeviceDetailPage.airQualityWell', colors: ['#F7CE00', '#F7CE00'] },
  { word: 'sanitizerDeviceDetailPage.airQualityLightPollution', colors: ['#F9A01E', '#F9A01E'] },
  {
    word: 'sanitizerDeviceDetailPage.airQualityModeratelyPolluted',
    colors: ['#D2463C', '#ED6F21'],
  },
  { word: 'sanitizerDeviceDetailPage.airQualityHeavyPollution', colors: ['#7C2380', '#E64566'] },
];

const airLevel = (level: number | undefined) => levels[level ?? levels.length] ?? WORST;

export const airLevelText = (level: number | undefined) => strings(airLevel(level).word).trim();
export const pm25Color = (level: number | undefined) => airLevel(level).colors[0];
export const readingColor = (level: number | undefined) => airLevel(level).colors[1];
