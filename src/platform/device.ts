import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import {
  manufacturer,
  modelId,
  modelName,
  osVersion,
  platformApiLevel,
  productName,
} from 'expo-device';
import { getLocales } from 'expo-localization';
import { Platform, StatusBar } from 'react-native';
import type { DeviceInfo } from './device.types';
import { windowInsets } from './windowInsets';

export const device: DeviceInfo = {
  os: Platform.OS === 'ios' ? 'ios' : 'android',
  apiLevel: platformApiLevel ?? 0,
  systemVersion: osVersion ?? '',
  manufacturer: manufacturer ?? '',
  model: modelName ?? '',
  productName: productName ?? modelId ?? '',
  appVersion: nativeApplicationVersion ?? '',
  buildNumber: nativeBuildVersion ?? '',
  get locale() {
    return getLocales()[0].languageTag.replaceAll('_', '-');
  },
  get statusBarHeight() {
    return StatusBar.currentHeight ?? windowInsets().top;
  },
  get insets() {
    return windowInsets();
  },
};
