import { strings } from '@orsel/i18n/strings';
import type { SystemInfo } from '../../../logic/records/SystemInfo';

/** What is measured, as people read it, and how bad that is: from 0 for the best to 5. */
export interface AirReading {
  readonly value: string;
  readonly level?: number;
}

/** How many of these borders a value has passed. */
const countExceeded = (value: number, borders: readonly number[]) =>
  borders.filter((border) => value > border).length;

/** Older firmware leaves the judgement to the app. */
export const pm25Level = ({ pm2_5Value, pm2_5PollutionValue }: SystemInfo): number =>
  pm2_5PollutionValue ?? countExceeded(pm2_5Value, [50, 100, 150, 200, 300]);

export const pm25Text = ({ pm2_5Value }: SystemInfo) => String(pm2_5Value).padStart(3, '0');

const EXPIRED = 2;
const WORST = 5;

/** The one reading that isn't of the air. */
export const FILTER = 'StrainerState';

/** By the type of a reading in the profile of the screen. Older firmware doesn't tell all of them. */
const readings: Readonly<Record<string, (status: SystemInfo) => AirReading | undefined>> = {
  CO2Detection: ({ CO2Value, CO2PollutionValue: level }) => ({
    value: CO2Value > 10_000 ? '9999' : String(CO2Value).padStart(4, '0'),
    level,
  }),
  TVOCDetection: ({ TVOCValue, TVOCPollutionValue: level }) => ({
    value: gas(TVOCValue, 100),
    level,
  }),
  CH2ODetection: ({ CH2OValue, CH2OPollutionValue: level }) =>
    CH2OValue === undefined ? undefined : { value: gas(CH2OValue, 60), level },
  [FILTER]({ strainerState: left, showStrainerTipType }) {
    if (showStrainerTipType === EXPIRED) {
      return { value: strings('sanitizerDeviceDetailPage.filterExpiredTitle'), level: WORST };
    }
    return left === undefined ? undefined : { value: `${left}%`, level: filterLevel(left) };
  },
};

/** Thousandths, cut to two decimals. Below `least` the sensor can't tell. */
function gas(thousandths: number, least: number): string {
  if (thousandths >= 10_000) {
    return '9.99';
  }
  const cut = (Math.floor(Math.max(thousandths, least) / 10) / 100).toFixed(2);
  return thousandths < least ? `<${cut}` : cut;
}

/** What is almost used up is worst. */
function filterLevel(left: number): number {
  const level = [75, 50, 25, 12.5].findIndex((border) => left >= border);
  return level < 0 ? WORST : level;
}

/** What an accessory measures. Empty for what it doesn't tell, and for a type that the app doesn't know. */
export function getAirReading(type = '', status: SystemInfo): AirReading {
  if (status.TVOCCO2CH2OIsValid === 0) {
    return { value: '----' };
  }
  const read = Object.hasOwn(readings, type) ? readings[type] : undefined;
  return read?.(status) ?? { value: '' };
}
