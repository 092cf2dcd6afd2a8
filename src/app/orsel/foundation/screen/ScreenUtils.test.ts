import { device } from '@platform/device';
import { Dimensions } from 'react-native';
import { getBuildNumber } from './PlatformUtils';
import * as ScreenUtils from './ScreenUtils';
import { PX2DP_H, PX2DP_W } from './scaling';

jest.mock('@platform/device', () => ({ device: {} }));

function setPhone(width: number, height: number, phone: Partial<typeof device> = {}) {
  Object.assign(device, { os: 'ios' }, phone);
  const size = { width, height, scale: 1, fontScale: 1 };
  Dimensions.set({ window: size, screen: size });
}

test.each([
  [320, 85.33, 100],
  [375, 100, 100],
  [414, 110.4, 110.4],
  [600, 160, 133.33],
])(
  'in a window %p wide, scales a square of 100 design pixels to %p x %p',
  (windowWidth, width, height) => {
    setPhone(windowWidth, 800);
    expect(PX2DP_W(100)).toBeCloseTo(width);
    expect(PX2DP_H(100)).toBeCloseTo(height);
  },
);

test.each<[width: number, height: number, expected: object, inset?: number]>([
  [320, 568, { small: true, full: false, bar: 20, webPage: 20 }],
  [375, 667, { small: false, full: false, bar: 20, webPage: 20 }],
  [390, 844, { small: false, full: true, bar: 44, webPage: 44 }],
  // With a Dynamic Island, recognized by the height of the screen, also in landscape orientation
  [393, 852, { small: false, full: true, bar: 51, webPage: 44 }],
  [852, 393, { small: false, full: true, bar: 51, webPage: 44 }],
  // A newer model, recognized by its large top inset
  [420, 912, { small: false, full: true, bar: 51, webPage: 44 }, 68],
])(
  'detects screen type and status bar height of a %p x %p iPhone',
  (width, height, expected, top = 47) => {
    setPhone(width, height, { insets: { top, bottom: 34, left: 0, right: 0 } });
    expect({
      small: ScreenUtils.isSmallScreen(),
      full: ScreenUtils.isFullScreenIPhone(),
      bar: ScreenUtils.getStatusBarHeight(),
      webPage: ScreenUtils.STATUS_BAR_HEIGHT(),
    }).toEqual(expected);
  },
);

test.each([
  [30, 30],
  [0, 24],
])('with an inset of %p on Android, returns a status bar height of %p', (inset, top) => {
  const insets = { top: inset, bottom: 16, left: 0, right: 0 };
  setPhone(400, 800, { os: 'android', statusBarHeight: 24, insets });
  expect(ScreenUtils.androidStatusBarHeight()).toBe(top);
  expect(ScreenUtils.androidBottomBarHeight()).toBe(16);
});

test.each([
  ['1.0.0', 10000],
  ['7.6.22', 70622],
])('converts iOS version %p to build number %p', (appVersion, build) => {
  setPhone(375, 667, { appVersion });
  expect(getBuildNumber()).toBe(build);
});
