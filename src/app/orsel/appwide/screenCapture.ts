import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { whileWanted } from './refCountedSwitch';

/** Forbids screenshots and recordings of the app. */
export const forbidCapture = whileWanted((isForbidden) => {
  const phone = new SystemManager();
  if (isForbidden) {
    phone.enableSecureFlag();
  } else {
    phone.disableSecureFlag();
  }
});
