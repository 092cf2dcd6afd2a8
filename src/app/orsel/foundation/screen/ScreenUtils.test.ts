import { device } from '@platform/device';
import { Dimensions } from 'react-native';
import { getBuildNumber } from './PlatformUtils';
import * as ScreenUtils from './ScreenUtils';
import { PX2DP_H, PX2DP_W } from './scaling';

jest.mock('@platform/device', () => ({ device: {} }));

function hold(width: number, height: number, phone: Partial<typeof device> = {}) {
  Object.assign(device, { os: 'ios' }, phone);
  const size = { width, height, scale: 1, fontScale: 1 };
  Dimensions.set({ window: size, screen: size });
}

test.each([
  [320, 85.33, 100],
  [375, 100, 100],
  [414, 110.4, 110.4],
  [600, 160, 133.33],
])('100 design pixels in a window %p wide are %p across and %p down', (width, across, down) => {
  hold(width, 800);
  expect(PX2DP_W(100)).toBeCloseTo(across);
  expect(PX2DP_H(100)).toBeCloseTo(down);
});

test.each<[width: number, height: number, shape: object, inset?: number]>([
  [320, 568, { small: true, full: false, bar: 20, page: 20 }],
  [375, 667, { small: false, full: false, bar: 20, page: 20 }],
  [390, 844, { small: false, full: true, bar: 44, page: 44 }],
  [393, 852, { small: false, full: true, bar: 51, page: 44 }],
  [852, 393, { small: false, full: true, bar: 51, page: 44 }],
  [420, 912, { small: false, full: true, bar: 51, page: 44 }, 68],
])('knows an iPhone of %p by %p', (width, height, shape, top = 47) => {
  hold(width, height, { insets: { top, bottom: 34, left: 0, right: 0 } });
  expect({
    small: ScreenUtils.isSmallScreen(),
    full: ScreenUtils.isFullScreenIPhone(),
    bar: ScreenUtils.getStatusBarHeight(),
    page: ScreenUtils.STATUS_BAR_HEIGHT(),
  }).toEqual(shape);
});

test.each([
  [30, 30],
  [0, 24],
])('Android with an inset of %p keeps %p clear at the top', (inset, top) => {
  const insets = { top: inset, bottom: 16, left: 0, right: 0 };
  hold(400, 800, { os: 'android', statusBarHeight: 24, insets });
  expect(ScreenUtils.androidStatusBarHeight()).toBe(top);
  expect(ScreenUtils.androidBottomBarHeight()).toBe(16);
});

test.each([
  ['1.0.0', 10000],
  ['7.6.22', 70622],
])('iOS version %p is build %p', (appVersion, build) => {
  hold(375, 667, { appVersion });
  expect(getBuildNumber()).toBe(build);
});
