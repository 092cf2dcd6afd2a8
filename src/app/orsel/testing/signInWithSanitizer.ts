import { ProfileLoader } from '@orsel/devices/profiles/ProfileLoader';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import type { World } from '@simulator/world/World';
import { signInAndLoadCard } from './signInAndLoadCard';

/** Signs the app in as Robin, the owner of a sanitizer. */
export async function signInWithSanitizer(world: World, sanitizer: Sanitizer = world.sanitizer()) {
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(sanitizer);
  const card = await signInAndLoadCard(world.signIn(account), sanitizer.row.deviceId ?? '');
  const profile = await new ProfileLoader().load('deviceProfile', card);
  BleService.getInstance().init();
  return { sanitizer, account, card, profile };
}
