import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { createRefCountedSwitch } from './refCountedSwitch';

/** Keeps the screen on until the returned function is called. */
export const keepScreenOn = createRefCountedSwitch((isOn) => {
  // The native bridge has already logged the error.
  new SystemManager().setKeepScreenOn(isOn).catch(() => undefined);
});
