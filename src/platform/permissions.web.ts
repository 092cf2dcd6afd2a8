import type { PermissionStatus } from './permissions.types';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Permissions');

export function hasPermission(name: string): Promise<boolean> {
  return phone.check(name);
}

export function requestPermissions(names: string[]): Promise<Record<string, PermissionStatus>> {
  return phone.requestMultiple(names);
}
