import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { withFullRows } from '@orsel/devices/withFullRows';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { isAppNewEnough } from '@orsel/framework/appversion/appUpgradeCheck';
import { device } from '@platform/device';

const { DeviceFeatureContainer } = uiProfile.UI_PROFILE.DeviceDetail.Category;

/** In the profiles of these models, the third container starts with two buttons that don't belong there. */
const modelsWithWrongFunctions = ['W52', 'W52PRO'];

/** Returns the containers of the lock's screen, without those for other versions of the app. */
export function disposeContainers({
  uiProfile: profile,
  deviceModel,
  supportAIButler,
}: CardDeviceInfoModel): Container[] {
  const containersInProfile = profile?.DeviceDetail ?? [];
  // The first feature container has other buttons on locks with the AI butler.
  const butlerContainer = supportAIButler
    ? containersInProfile.find(({ Category }) => Category === DeviceFeatureContainer)
    : undefined;
  const functionsOf = (container: Container, index: number) => {
    const { Functions, AIFunctions } = container;
    if (container === butlerContainer && AIFunctions) {
      return AIFunctions;
    }
    return index === 2 && modelsWithWrongFunctions.includes(deviceModel)
      ? Functions?.slice(2)
      : Functions;
  };
  const containers = containersInProfile.map((container, index) => ({
    ...container,
    Functions: functionsOf(container, index),
  }));
  return withFullRows(containers.filter(isForThisApp));
}

const isForThisApp = ({ ShowMinAppVersion, ShowMaxAppVersion: maxVersion }: Container) =>
  isAppNewEnough(ShowMinAppVersion) &&
  // `compareVersion` returns true if the second version is at least as high as the first.
  (!maxVersion || profileVersionUtils.compareVersion(device.appVersion, maxVersion));
