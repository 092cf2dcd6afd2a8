import type { PermissionModuleContract } from '@platform/native/PermissionModule';
import { facility, nativeModule } from '../PhoneModule';

/**
 * Android prompts for this permission. If the user grants it, Android also turns on the switch for
 * notifications in its settings. This switch is off while `refusedPermissions` contains 'notifications'.
 */
const NOTIFICATION_PERMISSION = 'android.permission.POST_NOTIFICATIONS';

export const permissions = facility('Permissions', ({ phone }) => ({
  check: (name) =>
    name === NOTIFICATION_PERMISSION
      ? !phone.refusedPermissions.has('notifications')
      : phone.hasPermission(name),
  requestMultiple: (names) =>
    Object.fromEntries(
      names.map((name) => {
        const { requestedPermissions, refusedPermissions } = phone;
        const isFirstRequest = !requestedPermissions.has(name);
        requestedPermissions.add(name);
        if (refusedPermissions.has(name)) {
          return [name, isFirstRequest ? 'denied' : 'never_ask_again'];
        }
        if (name === NOTIFICATION_PERMISSION) {
          refusedPermissions.delete('notifications');
        }
        return [name, 'granted'];
      }),
    ),
}));

export const microphonePermission = facility('Audio', ({ phone }) => ({
  requestPermission: () => phone.requestPermission('microphone'),
}));

export const iosPermissions = nativeModule<PermissionModuleContract>(
  'PermissionModule',
  ({ phone }) => ({
    hasMicrophonePermission: () => phone.hasPermission('microphone'),
    // These two prompt the user.
    hasCamarePermission: () => phone.requestPermission('camera'),
    hasPhotoPermission: () => phone.requestPermission('photos'),
  }),
);
