import { strings } from '@orsel/i18n/strings';
import type { SystemInfo } from '../../../logic/records/SystemInfo';

/** A reading as text, and its level from 0 (best) to 5 (worst). */
export interface AirReading {
  readonly value: string;
  readonly level?: number;
}

const countExceeded = (value: number, thresholds: readonly number[]) =>
  thresholds.filter((threshold) => value > threshold).length;

/** Calculates the level if older firmware doesn't send it. */
export const pm25Level = ({ pm2_5Value, pm2_5PollutionValue }: SystemInfo): number =>
  pm2_5PollutionValue ?? countExceeded(pm2_5Value, [50, 100, 150, 200, 300]);

export const pm25Text = ({ pm2_5Value }: SystemInfo) => String(pm2_5Value).padStart(3, '0');

const EXPIRED = 2;
const WORST = 5;

/** The only `DetectionType` whose level has no text such as "Good". */
export const FILTER = 'StrainerState';

/** Formatters by `DetectionType`. They return undefined if older firmware doesn't send the value. */
const formatters: Readonly<Record<string, (status: SystemInfo) => AirReading | undefined>> = {
  CO2Detection: ({ CO2Value, CO2PollutionValue: level }) => ({
    value: CO2Value > 10_000 ? '9999' : String(CO2Value).padStart(4, '0'),
    level,
  }),
  TVOCDetection: ({ TVOCValue, TVOCPollutionValue: level }) => ({
    value: formatGas(TVOCValue, 100),
    level,
  }),
  CH2ODetection: ({ CH2OValue, CH2OPollutionValue: level }) =>
    CH2OValue === undefined ? undefined : { value: formatGas(CH2OValue, 60), level },
  [FILTER]({ strainerState: left, showStrainerTipType }) {
    if (showStrainerTipType === EXPIRED) {
      return { value: strings('sanitizerDeviceDetailPage.filterExpiredTitle'), level: WORST };
    }
    return left === undefined ? undefined : { value: `${left}%`, level: filterLevel(left) };
  },
};

/**
 * Formats thousandths with two decimals, such as `1.23`. Below `minMeasurable`, the result is a limit such as
 * `<0.10`.
 */
function formatGas(thousandths: number, minMeasurable: number): string {
  if (thousandths >= 10_000) {
    return '9.99';
  }
  const text = (Math.floor(Math.max(thousandths, minMeasurable) / 10) / 100).toFixed(2);
  return thousandths < minMeasurable ? `<${text}` : text;
}

/** `percentLeft` is the remaining life of the filter. Filters have no level 4. */
function filterLevel(percentLeft: number): number {
  const level = [75, 50, 25, 12.5].findIndex((threshold) => percentLeft >= threshold);
  return level < 0 ? WORST : level;
}

export function getAirReading(type = '', status: SystemInfo): AirReading {
  // Despite its name, this field also applies to the filter.
  if (status.TVOCCO2CH2OIsValid === 0) {
    return { value: '----' };
  }
  const format = Object.hasOwn(formatters, type) ? formatters[type] : undefined;
  return format?.(status) ?? { value: '' };
}
