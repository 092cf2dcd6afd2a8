import type { PermissionModuleContract } from '@platform/native/PermissionModule';
import { facility, nativeModule } from '../PhoneModule';

/** The same as the phone's switch for the app's notifications. */
const LEAVE_TO_NOTIFY = 'android.permission.POST_NOTIFICATIONS';

export const permissions = facility('Permissions', ({ phone }) => ({
  check: (name) =>
    name === LEAVE_TO_NOTIFY ? !phone.refusedPermissions.has('notifications') : phone.allows(name),
  requestMultiple: (names) =>
    Object.fromEntries(
      names.map((name) => {
        const { askedFor, refusedPermissions } = phone;
        const isFirst = !askedFor.has(name);
        askedFor.add(name);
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

export const microphonePermission = facility('Audio', ({ phone }) => ({
  requestPermission: () => phone.ask('microphone'),
}));

export const iosPermissions = nativeModule<PermissionModuleContract>(
  'PermissionModule',
  ({ phone }) => ({
    hasMicrophonePermission: () => phone.allows('microphone'),
    hasCamarePermission: () => phone.ask('camera'),
    hasPhotoPermission: () => phone.ask('photos'),
  }),
);
