import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { createRefCountedSwitch } from './refCountedSwitch';

/** Forbids screenshots and recordings of the app. */
export const forbidCapture = createRefCountedSwitch((isForbidden) => {
  const phone = new SystemManager();
  if (isForbidden) {
    phone.enableSecureFlag();
  } else {
    phone.disableSecureFlag();
  }
});
