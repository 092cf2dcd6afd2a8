import type { JPushMessageModuleContract } from '@platform/native/JPushMessageModule';
import { openSystemPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

export const pushes = nativeModule<JPushMessageModuleContract>('JPushMessageModule', (world) => {
  const { phone } = world;
  const isIPhone = () => phone.properties.os === 'ios';
  return {
    initAliPushSDK() {
      if (isIPhone()) {
        phone.requestPermission('notifications');
      }
    },
    getRegistrationID: () => phone.registrationId,
    // An iPhone allows notifications only after a prompt, Android until the user turns them off.
    checkAllowNotification: () =>
      isIPhone()
        ? phone.hasPermission('notifications')
        : !phone.refusedPermissions.has('notifications'),
    startNotificationSetting: () => openSystemPage(world, 'Notification settings'),
  };
});
