import { ProfileLoader } from '@orsel/devices/profiles/ProfileLoader';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import type { World } from '@simulator/world/World';
import { cardFor } from './cardFor';

/** Robin signs in, who has a sanitizer: one in its table base, if not told. */
export async function signInWithSanitizer(world: World, sanitizer: Sanitizer = world.sanitizer()) {
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(sanitizer);
  const card = await cardFor(world.signIn(account), sanitizer.row.deviceId ?? '');
  const profile = await new ProfileLoader().load('deviceProfile', card);
  BleService.getInstance().init();
  return { sanitizer, account, card, profile };
}
