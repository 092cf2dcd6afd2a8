/*
 * Carries out the press of a tile, chosen by the container's `Code`: it requests a new setting,
 * opens a page or shows a message for an unknown code. Presses pass a time check first, whose
 * timestamp is kept in the store and thus shared by all tiles of the page. The return value
 * matters to the caller: switches that may be pressed again at once return nothing.
 */
import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import type { SanitizerDetailPageStore } from '../SanitizerDetailPageStore';
import { workModeFromCategory } from './workModes';

const ON = 1;
const OFF = 0;
const DOUBLE_TAP_MS = 500;

/**
 * Any value other than `ON` leads to a request for `ON`, even one that is neither 0 nor 1.
 */
const toggle = (setting: Setting<number>) => setting.request(setting.value === ON ? OFF : ON);

/** For tiles that show the new value immediately. They can be pressed again before the sanitizer answers. */
const toggleWithoutWaiting = (setting: Setting<number>): void => {
  // The braces drop the promise of `toggle`. Returning it would make the tile wait for the answer.
  toggle(setting);
};

/** Returns a promise if the tile should ignore further presses until the sanitizer answers. */
export function handleTilePress(store: SanitizerDetailPageStore, { Code, Category }: Container) {
  const now = performance.now();
  // An ignored press doesn't move the timestamp, so quick tapping can't extend the pause. After a
  // press at 1000 ms, one at 1400 is ignored and one at 1500 is accepted, even on another tile.
  if (now - store.lastPressAt < DOUBLE_TAP_MS) {
    return undefined;
  }
  store.lastPressAt = now;
  const { switches, deviceInfo, pageView } = store;
  switch (Code) {
    case 'ModeSwitch': {
      // A category without a work mode sends nothing. Compare with undefined, not by truthiness,
      // so that a mode with the number 0 would still be sent.
      const mode = workModeFromCategory(Category);
      if (mode !== undefined) {
        switches.mode.request(mode);
      }
      return undefined;
    }
    case 'ScreenSwitch':
      return toggleWithoutWaiting(switches.screenState);
    case 'L5TableScreenSwitch':
      return toggle(switches.l5TableScreenState);
    case 'WorkIndicatingLamp':
      return toggleWithoutWaiting(switches.workIndictingLampStatus);
    case 'SleepCtrl':
      return toggleWithoutWaiting(switches.doNotDisturbState);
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

/** Firmware without `supportGlobalization` has no settings menu, only the cleaning settings. */
function openSettings({
  deviceInfo,
  deviceStatus,
  containers,
  pageView,
}: SanitizerDetailPageStore) {
  const purificationName = deviceInfo.getFYJHDisplayName(containers);
  if (deviceInfo.supportGlobalization) {
    // Without a status, the settings page gets language code 0.
    const currentLanguageCode = deviceStatus?.languageCode ?? 0;
    pageView.navigate('sanitizerSettingPage', {
      deviceInfo,
      currentLanguageCode,
      fyjhDisplayName: purificationName,
    });
  } else {
    pageView.navigate('sanitizerAutoCleanSettingPage', {
      deviceInfo,
      fyjhDisplayName: purificationName,
    });
  }
}
