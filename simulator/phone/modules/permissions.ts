import type { PermissionModuleContract } from '@platform/native/PermissionModule';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import { facility, nativeModule } from '../PhoneModule';

/** Those that the person has been asked for. What they have refused they can allow later, in the settings. */
const asked = perWorld(() => new Set<string>());

/** The same as the phone's switch for the app's notifications. */
const LEAVE_TO_NOTIFY = 'android.permission.POST_NOTIFICATIONS';

export const permissions = facility('Permissions', (world) => ({
  check: (name) => {
    const { refusedPermissions } = world.phone;
    return name === LEAVE_TO_NOTIFY
      ? !refusedPermissions.has('notifications')
      : asked(world).has(name) && !refusedPermissions.has(name);
  },
  requestMultiple: (names) =>
    Object.fromEntries(
      names.map((name) => {
        const { refusedPermissions } = world.phone;
        const isFirst = !asked(world).has(name);
        asked(world).add(name);
        if (refusedPermissions.has(name)) {
          return [name, isFirst ? 'denied' : 'never_ask_again'];
        }
        if (name === LEAVE_TO_NOTIFY) {
          refusedPermissions.delete('notifications');
        }
        return [name, 'granted'];
      }),
    ),
}));

const mayRecord = (world: World) =>
  asked(world).has('microphone') && !world.phone.refusedPermissions.has('microphone');

export const microphonePermission = facility('Audio', (world) => ({
  requestPermission() {
    asked(world).add('microphone');
    return mayRecord(world);
  },
}));

export const iosPermissions = nativeModule<PermissionModuleContract>(
  'PermissionModule',
  (world) => ({
    hasMicrophonePermission: () => mayRecord(world),
    hasCamarePermission: () => !world.phone.refusedPermissions.has('camera'),
    hasPhotoPermission: () => !world.phone.refusedPermissions.has('photos'),
  }),
);
