// biome-ignore lint/correctness/useReactNativePlatformComponents: only Android has these permissions.
import { type Permission, PermissionsAndroid } from 'react-native';
import type { PermissionStatus } from './permissions.types';

// Names are strings, because React Native's type lacks the newest permissions. Android accepts any name.

/** Checks an Android permission, e.g. "android.permission.CAMERA", without prompting the user. */
export function hasPermission(name: string): Promise<boolean> {
  return PermissionsAndroid.check(name as Permission);
}

/** Prompts the user for each permission that isn't granted yet. */
export function requestPermissions(names: string[]): Promise<Record<string, PermissionStatus>> {
  return PermissionsAndroid.requestMultiple(names as Permission[]);
}
