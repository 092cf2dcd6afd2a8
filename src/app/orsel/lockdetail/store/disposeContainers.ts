import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { Container } from '@orsel/home/devices/profiles/UIProfile';
import { withFullRows } from '@orsel/home/devices/withFullRows';

const { DeviceFeatureContainer } = uiProfile.UI_PROFILE.DeviceDetail.Category;

/** Their profiles begin the third container with two functions that are not theirs. */
const modelsWithTwoLess = ['W52', 'W52PRO'];

/** What the screen of a lock shows from top to bottom, without what isn't for this version of the app. */
export function disposeContainers(
  { uiProfile: profile, deviceModel, supportAIButler }: CardDeviceInfoModel,
  isForThisApp: (container: Container) => boolean,
): Container[] {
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
