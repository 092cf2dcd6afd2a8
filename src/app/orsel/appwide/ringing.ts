import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';

const onAndroid = (work: (system: SystemManager) => void) => () => {
  if (isAndroid()) {
    work(new SystemManager());
  }
};

// The ringtone for a visitor at the door.

export const loadSoundPlay = onAndroid((system) => system.loadSoundPlay());
export const playSound = onAndroid((system) => system.playSound());
export const releaseSound = onAndroid((system) => system.releaseSound());
