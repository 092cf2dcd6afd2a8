import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import type { SanitizerDetailPageStore } from '../SanitizerDetailPageStore';
import { workModeOf } from './workModes';

const ON = 1;
const OFF = 0;
/** Milliseconds in which a double tap brings its second one. */
const DOUBLE_TAP = 500;

const turn = (setting: Setting<number>) => setting.request(setting.value === ON ? OFF : ON);

/** For tiles that show at once what is asked for: they take the next press before the sanitizer answers. */
const turnAtOnce = (setting: Setting<number>): void => {
  turn(setting);
};

/** Gives a promise where the tile waits for the sanitizer. */
export function pressTile(store: SanitizerDetailPageStore, { Code, Category }: Container) {
  const now = performance.now();
  if (now - store.lastPress < DOUBLE_TAP) {
    return undefined;
  }
  store.lastPress = now;
  const { switches, deviceInfo, pageView } = store;
  switch (Code) {
    case 'ModeSwitch': {
      const mode = workModeOf(Category);
      if (mode !== undefined) {
        switches.mode.request(mode);
      }
      return undefined;
    }
    case 'ScreenSwitch':
      return turnAtOnce(switches.screenState);
    case 'L5TableScreenSwitch':
      return turn(switches.l5TableScreenState);
    case 'WorkIndicatingLamp':
      return turnAtOnce(switches.workIndictingLampStatus);
    case 'SleepCtrl':
      return turnAtOnce(switches.doNotDisturbState);
    case 'SetNetwork':
      return pageView.navigate('sanitizerSelectWifiListPage', { deviceInfo });
    case 'ShareUsers':
      return pageView.navigate('sanitizerUserListPage', {
        deviceInfo,
        userList: store.userListArray,
      });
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
  const fyjhDisplayName = deviceInfo.getFYJHDisplayName(containers);
  if (deviceInfo.supportGlobalization) {
    const currentLanguageCode = deviceStatus?.languageCode ?? 0;
    pageView.navigate('sanitizerSettingPage', { deviceInfo, currentLanguageCode, fyjhDisplayName });
  } else {
    pageView.navigate('sanitizerAutoCleanSettingPage', { deviceInfo, fyjhDisplayName });
  }
}
