import type { PermissionStatus } from './permissions.types';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Permissions');

/** Whether an Android permission ("android.permission.CAMERA") is held. Asks nobody. */
export function hasPermission(name: string): Promise<boolean> {
  return phone.check(name);
}

/** Asks for all of them, in the phone's own dialogs. */
export function requestPermissions(names: string[]): Promise<Record<string, PermissionStatus>> {
  return phone.requestMultiple(names);
}
