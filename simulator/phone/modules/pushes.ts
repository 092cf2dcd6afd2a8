import type { JPushMessageModuleContract } from '@platform/native/JPushMessageModule';
import { openPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

export const pushes = nativeModule<JPushMessageModuleContract>('JPushMessageModule', (world) => {
  const { phone } = world;
  const isIPhone = () => phone.facts.os === 'ios';
  return {
    initAliPushSDK() {
      if (isIPhone()) {
        phone.ask('notifications');
      }
    },
    getRegistrationID: () => phone.registrationId,
    checkAllowNotification: () =>
      isIPhone() ? phone.allows('notifications') : !phone.refusedPermissions.has('notifications'),
    startNotificationSetting: () => openPage(world, 'Notification settings'),
  };
});
