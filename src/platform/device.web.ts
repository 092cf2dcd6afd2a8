import type { DeviceInfo } from './device.types';
import { simulatedPhone } from './simulated/phone';

export const device: DeviceInfo = {
  get os() {
    return simulatedPhone().os;
  },
  get apiLevel() {
    return simulatedPhone().apiLevel;
  },
  get systemVersion() {
    return simulatedPhone().systemVersion;
  },
  get manufacturer() {
    return simulatedPhone().manufacturer;
  },
  get model() {
    return simulatedPhone().model;
  },
  get productName() {
    return simulatedPhone().productName;
  },
  get appVersion() {
    return simulatedPhone().appVersion;
  },
  get buildNumber() {
    return simulatedPhone().buildNumber;
  },
  get locale() {
    return simulatedPhone().locale;
  },
  get statusBarHeight() {
    return simulatedPhone().statusBarHeight;
  },
  get insets() {
    return simulatedPhone().insets;
  },
};
