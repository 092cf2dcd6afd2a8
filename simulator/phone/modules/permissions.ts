import type { PermissionModuleContract } from '@platform/native/PermissionModule';
import { perWorld } from '../../world/perWorld';
import { facility, nativeModule } from '../PhoneModule';

/** Those that the person has been asked for and has allowed. */
const granted = perWorld(() => new Set<string>());

export const permissions = facility('Permissions', (world) => ({
  check: (name) => granted(world).has(name) && !world.phone.refusedPermissions.has(name),
  requestMultiple: (names) =>
    Object.fromEntries(
      names.map((name) => {
        if (world.phone.refusedPermissions.has(name)) {
          return [name, 'denied'];
        }
        granted(world).add(name);
        return [name, 'granted'];
      }),
    ),
}));

export const iosPermissions = nativeModule<PermissionModuleContract>(
  'PermissionModule',
  ({ phone }) => ({
    hasMicrophonePermission: () => !phone.refusedPermissions.has('microphone'),
    hasCamarePermission: () => !phone.refusedPermissions.has('camera'),
    hasPhotoPermission: () => !phone.refusedPermissions.has('photos'),
  }),
);
