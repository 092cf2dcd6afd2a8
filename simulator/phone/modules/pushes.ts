import type { JPushMessageModuleContract } from '@platform/native/JPushMessageModule';
import { openPage } from '../openPage';
import { nativeModule } from '../PhoneModule';

export const pushes = nativeModule<JPushMessageModuleContract>('JPushMessageModule', (world) => ({
  initAliPushSDK: () => undefined,
  getRegistrationID: () => world.phone.registrationId,
  checkAllowNotification: () => !world.phone.refusedPermissions.has('notifications'),
  startNotificationSetting: () => openPage(world, 'Notification settings'),
}));
