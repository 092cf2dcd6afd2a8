import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { FeatureItem } from '@orsel/devices/profiles/FeaturesProfile';
import type { BatteryIcons } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';

export interface BatteryAppearance {
  /** URL of a picture. */
  readonly batteryIcon?: string;
  readonly titleColor: string;
  /** Text such as "85%". */
  readonly batteryValue: string;
}

/**
 * Returns whether a display rule applies to a battery level. Limits that are missing or 0 are ignored. A rule
 * without any other limit never applies.
 */
const matches = (value: number, { greater, lessOrEqual }: FeatureItem) =>
  (!!greater || !!lessOrEqual) &&
  (!greater || value > greater) &&
  (!lessOrEqual || value <= lessOrEqual);

/** Returns icon, color and text for a battery level. Rules in the features profile take precedence. */
export function getShowBatteryUI(
  { featuresProfile }: Pick<CardDeviceInfoModel, 'featuresProfile'>,
  value: number | undefined,
  icons: BatteryIcons = {},
): BatteryAppearance {
  if (value === undefined) {
    return {
      batteryIcon: icons.Level_unknown,
      titleColor: COLOR.COLOR_BLACK,
      batteryValue: strings('lockDetailPage.batteryStatusUnknownTitle'),
    };
  }
  const percent = `${value}%`;
  const rule = featuresProfile?.find(({ Code }) => Code === 'SupportBatteryDisplayRule');
  if (rule) {
    const item = rule.Items?.find((one) => matches(value, one));
    return {
      batteryIcon: icons[item?.iconKey || 'Level_100'],
      titleColor: item?.color || 'black',
      batteryValue: item?.text || percent,
    };
  }
  // Negative levels are invalid. They get the picture for 100 %.
  const level = value >= 0 ? Math.min(Math.ceil(value / 20) * 20, 100) : 100;
  return {
    batteryIcon: icons[`Level_${level}`],
    titleColor: level > 20 ? COLOR.COLOR_BLACK : COLOR.COLOR_F93030,
    batteryValue: percent,
  };
}
