import { expoModule } from '../NativeModuleMock';

/** expo-asset. Our files lie in the bundle. */
export const assets = expoModule('ExpoAsset', () => ({}));
