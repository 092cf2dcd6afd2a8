import { device } from '@platform/device';
import { Log } from '../log/Log';

export const isiOS = () => device.os === 'ios';
export const isAndroid = () => device.os === 'android';

/** True for phones made by Huawei. Only these can store a door key in their wallet app. */
export function isHuaWeiRom(): boolean {
  const isHuaWei = device.manufacturer.includes('HUAWEI');
  Log('isHuaWeiRom manufacturer -> ', device.manufacturer, isHuaWei);
  return isHuaWei;
}

let loggedBuildNumber: string | number | undefined;

/**
 * App version as sent to the clouds: a string on Android, a number on iOS. Logged only when it changes,
 * because every request calls this.
 */
export function getBuildNumber(): string | number {
  const buildNumber = isiOS() ? iosBuildNumber() : device.buildNumber;
  if (buildNumber !== loggedBuildNumber) {
    loggedBuildNumber = buildNumber;
    Log('getBuildNumber buildNumber -> ', buildNumber);
  }
  return buildNumber;
}

/** 7.6.22 becomes 70622. */
function iosBuildNumber(): number {
  const parts = device.appVersion.split('.').map((part) => (Number(part) < 10 ? `0${part}` : part));
  return Number.parseInt(parts.join(''), 10);
}
