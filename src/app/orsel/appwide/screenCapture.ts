import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { createRefCountedSwitch } from './refCountedSwitch';

/** Prevents screenshots and screen recordings on Android until the returned function is called. */
export const forbidCapture = createRefCountedSwitch((isForbidden) => {
  const phone = new SystemManager();
  if (isForbidden) {
    phone.enableSecureFlag();
  } else {
    phone.disableSecureFlag();
  }
});
