import { device } from '@platform/device';
import { Log } from '../log/Log';

export const isiOS = () => device.os === 'ios';
export const isAndroid = () => device.os === 'android';

/** Only these phones can hold a door key in their maker's wallet. */
export function isHuaWeiRom(): boolean {
  const isHuaWei = device.manufacturer.includes('HUAWEI');
  Log('isHuaWeiRom manufacturer -> ', device.manufacturer, isHuaWei);
  return isHuaWei;
}

let loggedBuildNumber: string | number | undefined;

/**
 * Tells the clouds which version of the app this is: text on Android, a number on iOS. Every
 * request asks for it; the log hears of it once.
 */
export function getBuildNumber(): string | number {
  const buildNumber = isiOS() ? iosBuildNumber() : device.buildNumber;
  if (buildNumber !== loggedBuildNumber) {
    loggedBuildNumber = buildNumber;
    Log('getBuildNumber buildNumber -> ', buildNumber);
  }
  return buildNumber;
}

/** 7.6.22 is 70622. */
function iosBuildNumber(): number {
  const parts = device.appVersion.split('.').map((part) => (Number(part) < 10 ? `0${part}` : part));
  return Number.parseInt(parts.join(''), 10);
}
