import type { World } from '../../world/World';
import { action } from '../Action';

const androidPermissions = (...names: string[]) =>
  names.map((name) => `android.permission.${name}`);

/** The names that Android and iOS use for each permission. */
const permissions = {
  bluetooth: androidPermissions('BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT'),
  location: androidPermissions('ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'),
  camera: [...androidPermissions('CAMERA'), 'camera'],
  microphone: [...androidPermissions('RECORD_AUDIO'), 'microphone'],
  photos: [...androidPermissions('WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'), 'photos'],
  notifications: ['notifications'],
  /** Only on iOS. */
  'local network': ['local network'],
};
type PermissionName = keyof typeof permissions;
const permissionNames = Object.keys(permissions) as PermissionName[];

const permissionField = (permission: PermissionName) => ({
  label: `${permission[0]?.toUpperCase()}${permission.slice(1)}`,
  value: ({ phone }: World) =>
    permissions[permission].some((name) => phone.refusedPermissions.has(name)) ? 'no' : 'yes',
  choices: { yes: 'Allowed', no: 'Denied' },
});

export const answerPermissions = action({
  name: 'answerPermissions',
  title: 'Permissions',
  group: 'Phone hardware',
  fields: {
    bluetooth: permissionField('bluetooth'),
    location: permissionField('location'),
    camera: permissionField('camera'),
    microphone: permissionField('microphone'),
    photos: permissionField('photos'),
    notifications: permissionField('notifications'),
    'local network': permissionField('local network'),
  },
  run({ phone }, answers) {
    for (const permission of permissionNames) {
      for (const name of permissions[permission]) {
        if (answers[permission] === 'no') {
          phone.refusedPermissions.add(name);
        } else {
          phone.refusedPermissions.delete(name);
        }
      }
    }
  },
});
