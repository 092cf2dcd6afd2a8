import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { withFullRows } from '@orsel/devices/withFullRows';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { isAppNewEnough } from '@orsel/framework/appversion/appUpgradeCheck';
import { device } from '@platform/device';

const { DeviceFeatureContainer } = uiProfile.UI_PROFILE.DeviceDetail.Category;

/** Their profiles begin the third container with two functions that are not theirs. */
const modelsWithTwoLess = ['W52', 'W52PRO'];

/** What the screen of a lock shows from top to bottom, without what isn't for this version of the app. */
export function disposeContainers({
  uiProfile: profile,
  deviceModel,
  supportAIButler,
}: CardDeviceInfoModel): Container[] {
  const whole = profile?.DeviceDetail ?? [];
  const withButler = supportAIButler
    ? whole.find(({ Category }) => Category === DeviceFeatureContainer)
    : undefined;
  const functionsOf = (container: Container, index: number) => {
    const { Functions, AIFunctions } = container;
    if (container === withButler && AIFunctions) {
      return AIFunctions;
    }
    return index === 2 && modelsWithTwoLess.includes(deviceModel) ? Functions?.slice(2) : Functions;
  };
  const containers = whole.map((container, index) => ({
    ...container,
    Functions: functionsOf(container, index),
  }));
  return withFullRows(containers.filter(isForThisApp));
}

/** Both ends of the range belong to it. */
const isForThisApp = ({ ShowMinAppVersion, ShowMaxAppVersion: newest }: Container) =>
  isAppNewEnough(ShowMinAppVersion) &&
  (!newest || profileVersionUtils.compareVersion(device.appVersion, newest));
