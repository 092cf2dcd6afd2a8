/*
 * Maps a tile's `Code` to a setting request, a page or a message, and passes the result of the
 * request or page call back to the caller. Settings are switched through one helper, which reads
 * the current value and requests the opposite. It keeps no state of its own and doesn't limit how
 * quickly presses follow each other.
 */
import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import type { SanitizerDetailPageStore } from '../SanitizerDetailPageStore';
import { workModeOf } from './workModes';

const ON = 1;
const OFF = 0;

/**
 * Reads the value at the time of the press. Anything but 1 counts as off, so the request is then
 * for 1.
 */
const turn = (setting: Setting<number>) => setting.request(setting.value === ON ? OFF : ON);

/** Gives a promise for what the sanitizer is asked to do. */
export function pressTile(store: SanitizerDetailPageStore, { Code, Category }: Container) {
  const { switches, deviceInfo, pageView } = store;
  // Handed to the Wi-Fi and user list pages as a plain function, so it has to work without being
  // called on `pageView`.
  const reloadData = pageView.reLoad;
  switch (Code) {
    case 'ModeSwitch': {
      const mode = workModeOf(Category);
      // An unknown category gives undefined instead of a promise, and no request is sent.
      return mode === undefined ? undefined : switches.mode.request(mode);
    }
    case 'ScreenSwitch':
      return turn(switches.screenState);
    case 'L5TableScreenSwitch':
      return turn(switches.l5TableScreenState);
    case 'WorkIndicatingLamp':
      return turn(switches.workIndictingLampStatus);
    case 'SleepCtrl':
      return turn(switches.doNotDisturbState);
    case 'SetNetwork':
      return pageView.navigate('sanitizerSelectWifiListPage', { deviceInfo, reloadData });
    case 'ShareUsers':
      return pageView.navigate('sanitizerUserListPage', { deviceInfo, reloadData });
    case 'Setting':
      return openSettings(store);
    default:
      return pageView.showHUDMessage(strings('sanitizerDeviceDetailPage.currentVersionNotSupport'));
  }
}

/** Older firmware has but one page of them. */
function openSettings({
  deviceInfo,
  deviceStatus,
  containers,
  pageView,
}: SanitizerDetailPageStore) {
  // Determined before the branch because both settings pages need the name.
  const fyjhDisplayName = deviceInfo.getFYJHDisplayName(containers);
  if (deviceInfo.supportGlobalization) {
    const currentLanguageCode = deviceStatus?.languageCode ?? 0;
    pageView.navigate('sanitizerSettingPage', { deviceInfo, currentLanguageCode, fyjhDisplayName });
  } else {
    pageView.navigate('sanitizerAutoCleanSettingPage', { deviceInfo, fyjhDisplayName });
  }
}
