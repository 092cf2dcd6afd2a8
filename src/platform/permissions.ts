// biome-ignore lint/correctness/useReactNativePlatformComponents: only Android asks in this way.
import { type Permission, PermissionsAndroid } from 'react-native';
import type { PermissionStatus } from './permissions.types';

// React Native's type lists the names that it knew when it was released; Android takes any.

/** Whether an Android permission ("android.permission.CAMERA") is held. Asks nobody. */
export function hasPermission(name: string): Promise<boolean> {
  return PermissionsAndroid.check(name as Permission);
}

/** Asks for all of them, in the phone's own dialogs. */
export function requestPermissions(names: string[]): Promise<Record<string, PermissionStatus>> {
  return PermissionsAndroid.requestMultiple(names as Permission[]);
}
