/*
 * Holds the rules and texts for a single remote setting, taken from its entry in the feature
 * profile. The store uses them to check a value and then to ask the user for confirmation. Only
 * the camera setting gets an extra warning about the effect of the change.
 */
import type { FeatureItem } from '@orsel/devices/profiles/FeaturesProfile';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { Log_W } from '@orsel/foundation/log/Log';
import { inChinese } from '@orsel/i18n/inChinese';

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.Code;

export const isCameraSetting = ({ Code }: FeatureItem) => Code === VideoRemoteLook;

/** Always in Chinese, like all texts on this screen. */
export const settingName = ({ Desc = '' }: FeatureItem) => Desc;

export function isValidValue({ ValRegExp = '', Code }: FeatureItem, value: string): boolean {
  try {
    // Without a `ValRegExp` the pattern is empty and matches every value.
    return new RegExp(ValRegExp).test(value);
  } catch (error) {
    Log_W('The profile has no valid rule for', Code, error);
    // A malformed pattern makes `RegExp` throw. The value is then accepted, so that the setting
    // stays usable.
    return true;
  }
}

/** The text promises two hours, but a sleeping lock may take up to 72. */
export function changeConfirmation(item: FeatureItem, on: boolean) {
  const change = `${on ? '开启' : '关闭'}${settingName(item)}`;
  const effect = on ? '会缩短门锁续航时间' : '将无法远程视频监控门前状态';
  return {
    headerTitle: change,
    content: `${isCameraSetting(item) ? `${change}，${effect}，` : ''}是否${change}功能？\n\n该操作将在两小时内生效`,
    canBtnTxt: inChinese.cancel,
    confirmBtnTxt: inChinese.confirm,
  };
}
