import type { PermissionStatus } from './permissions.types';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Permissions');

/** Checks an Android permission, e.g. "android.permission.CAMERA", without prompting the user. */
export function hasPermission(name: string): Promise<boolean> {
  return phone.check(name);
}

/** Prompts the user for each permission that isn't granted yet. */
export function requestPermissions(names: string[]): Promise<Record<string, PermissionStatus>> {
  return phone.requestMultiple(names);
}
