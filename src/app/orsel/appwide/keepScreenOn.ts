import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { createRefCountedSwitch } from './refCountedSwitch';

/** The phone doesn't fall asleep while somebody only looks at it. */
export const keepScreenOn = createRefCountedSwitch((isOn) => {
  // A phone that refuses falls asleep as always; the bridge has told the log.
  new SystemManager().setKeepScreenOn(isOn).catch(() => undefined);
});
