import type { World } from '../../world/World';
import { action } from '../Action';

const android = (...names: string[]) => names.map((name) => `android.permission.${name}`);

/** By the names under which either kind of phone asks for them. */
const permissions = {
  bluetooth: android('BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT'),
  location: android('ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'),
  camera: [...android('CAMERA'), 'camera'],
  microphone: [...android('RECORD_AUDIO'), 'microphone'],
  photos: [...android('WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'), 'photos'],
  notifications: ['notifications'],
  /** iPhones ask for it. */
  'local network': ['local network'],
};
type PermissionName = keyof typeof permissions;
const permissionNames = Object.keys(permissions) as PermissionName[];

const permissionField = (thing: PermissionName) => ({
  label: `${thing[0]?.toUpperCase()}${thing.slice(1)}`,
  value: ({ phone }: World) =>
    permissions[thing].some((name) => phone.refusedPermissions.has(name)) ? 'no' : 'yes',
  choices: { yes: 'Allowed', no: 'Refused' },
});

export const answerPermissions = action({
  name: 'answerPermissions',
  title: 'What the app may use',
  group: 'Inside the phone',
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
    for (const thing of permissionNames) {
      for (const name of permissions[thing]) {
        if (answers[thing] === 'no') {
          phone.refusedPermissions.add(name);
        } else {
          phone.refusedPermissions.delete(name);
        }
      }
    }
  },
});
