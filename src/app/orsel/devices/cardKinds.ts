import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import type { CardDeviceInfoModel } from './CardDeviceInfoModel';

const { Category } = deviceProfile.DEVICE_PROFILE;

export const isLock = ({ categoryLvL2Name }: CardDeviceInfoModel) =>
  categoryLvL2Name === Category.Smartlock || categoryLvL2Name === Category.SmartDoor;

export const isSanitizer = ({ categoryLvL2Name }: CardDeviceInfoModel) =>
  categoryLvL2Name === Category.Sanitizer;
