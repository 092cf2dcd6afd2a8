import { expoModule } from '../NativePart';

/** expo-asset. Our files lie in the bundle. */
export const assets = expoModule('ExpoAsset', () => ({}));
