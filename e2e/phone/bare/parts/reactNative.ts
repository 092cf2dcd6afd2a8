/*
 * Answers the questions that React Native and Expo packages ask about the device, the app and the
 * screen. Most values come from the simulated phone's properties, so a test world can vary them.
 * The app's manifest and the React Native version come from the project's own JSON files and
 * follow them without a change here.
 */
import { expo } from '../../../../app.json';
import { dependencies } from '../../../../package.json';
import { expoModule, reactModule } from '../NativeModuleMock';
import { screenSize } from '../Views';

/**
 * Splits a version such as "1.22.3" into 1, 22 and 3. The dependency has to be an exact version:
 * with a range such as "^1.22.3", `major` would be NaN.
 */
const [major, minor, patch] = dependencies['react-native'].split('.').map(Number);
/**
 * Serves as both window and screen in `DeviceInfo`, so the app sees a window that fills the
 * screen.
 */
const screen = { ...screenSize, scale: 2, fontScale: 1 };

export const constants = [
  reactModule('PlatformConstants', ({ world }) => ({
    // The properties are read when `getConstants` is called, not when the module is created.
    getConstants: () => ({
      reactNativeVersion: { major, minor, patch },
      // Android only.
      Version: world.phone.properties.apiLevel,
      // iOS only.
      osVersion: world.phone.properties.systemVersion,
      interfaceIdiom: 'phone',
    }),
  })),
  reactModule('DeviceInfo', () => ({
    getConstants: () => ({ Dimensions: { window: screen, screen }, isEdgeToEdge: true }),
  })),
  reactModule('SourceCode', () => ({ getConstants: () => ({ scriptURL: 'file:///app.js' }) })),
  reactModule('I18nManager', () => ({ getConstants: () => ({ isRTL: false }) })),
  reactModule('StatusBarManager', ({ world }) => ({
    getConstants: () => ({ HEIGHT: world.phone.properties.statusBarHeight }),
  })),
  reactModule('RNCSafeAreaContext', ({ world }) => ({
    // The frame starts at the origin and takes its size from `screenSize`, as `DeviceInfo` does,
    // so both modules report the same dimensions.
    getConstants: () => ({
      initialWindowMetrics: {
        frame: { x: 0, y: 0, ...screenSize },
        insets: world.phone.properties.insets,
      },
    }),
  })),
  expoModule('ExponentConstants', () => ({ manifest: JSON.stringify(expo) })),
  expoModule('ExpoLocalization', ({ world }) => ({
    // The list has one entry, so the app finds no second language to fall back to.
    getLocales: () => [{ languageTag: world.phone.properties.locale }],
  })),
  expoModule('ExpoApplication', ({ world: { phone } }) => ({
    nativeApplicationVersion: phone.properties.appVersion,
    nativeBuildVersion: phone.properties.buildNumber,
  })),
  expoModule('ExpoDevice', ({ world: { phone }, os }) => ({
    manufacturer: phone.properties.manufacturer,
    modelName: phone.properties.model,
    osVersion: phone.properties.systemVersion,
    ...(os === 'ios'
      ? { modelId: phone.properties.productName }
      : { productName: phone.properties.productName, platformApiLevel: phone.properties.apiLevel }),
  })),
  // Every feature flag keeps its default value.
  reactModule('NativeReactNativeFeatureFlagsCxx', () => ({})),
];
