import { expoModule } from '../NativeModuleMock';

/** Mocks expo-asset. It has nothing to load, as the bundle contains all assets. */
export const assets = expoModule('ExpoAsset', () => ({}));
