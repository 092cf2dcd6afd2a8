/*
 * Turns a device's `online` value into a label and its color.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';

const ONLINE = 1;
const SLEEPING = 2;

export function onlineState({ online }: CardDeviceInfoModel) {
  switch (online) {
    case ONLINE:
      return { text: strings('cardHomePage.deviceOnline'), color: COLOR.COLOR_0484EB };
    case SLEEPING:
      return { text: strings('cardHomePage.deviceSleeping'), color: COLOR.COLOR_7E7E7E };
    // A missing value or an unknown number such as 3 lands here too, and reads as offline.
    default:
      return { text: strings('cardHomePage.deviceOffline'), color: COLOR.COLOR_FA2B2D };
  }
}
