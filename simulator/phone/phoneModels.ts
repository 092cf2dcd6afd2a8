import type { SimulatedPhone } from '@platform/simulated/protocol';
import { expo } from '../../app.json';

const app = {
  appVersion: expo.version,
  buildNumber: expo.ios.buildNumber,
  locale: 'en-US',
  launchProperties: {},
};

export const android: SimulatedPhone = {
  ...app,
  os: 'android',
  apiLevel: 33,
  systemVersion: '13',
  manufacturer: 'Simulated',
  model: 'Phone S13',
  productName: 'simulated_s13',
  statusBarHeight: 28,
  insets: { top: 28, bottom: 0, left: 0, right: 0 },
};

export const ios: SimulatedPhone = {
  ...app,
  os: 'ios',
  apiLevel: 0,
  systemVersion: '17.1',
  manufacturer: 'Apple',
  model: 'iPhone 13 Pro',
  productName: 'iPhone14,2',
  statusBarHeight: 44,
  insets: { top: 44, bottom: 34, left: 0, right: 0 },
};
