import { randomBytes } from 'node:crypto';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { settings } from '@orsel/foundation/settings';
import type { Account } from '../../cloud/accounts/Account';
import type { Lock } from './Lock';
import { reportPhone, storeKey } from './storeKey';
import { createLockKey } from './usersAndKeys';

/** How long the user takes to type the SMS code on the lock. */
const TYPING_MS = 8000;

/**
 * Returns the URL in the QR code of a J2 lock. A request to it sends an SMS code to the number that the user
 * has typed on the lock.
 */
export function buildSmsBindingUrl({ serial }: Lock, { fullPhoneNumber: mobile }: Account): string {
  const random = () => randomBytes(8).toString('hex');
  const query = { sid: random(), uid: serial, sign: random(), data: random(), mobile };
  return `${settings.platformUrl}/j2/bind?${new URLSearchParams(query)}`;
}

export function scheduleSmsBinding(lock: Lock, { certificates }: Account) {
  const { clock, events, phone } = lock.world;
  clock.schedule(TYPING_MS, () => {
    // Connect type 1: the phone uses the user's key from the key service.
    const certificate = certificates.find(({ connectType }) => connectType === 1);
    if (!certificate || lock.keys.some(({ id }) => id === certificate.uid)) {
      return;
    }
    // 0 is the lock's default user.
    storeKey(lock, createLockKey(certificate.uid, '手机', 0));
    reportPhone(lock, certificate.uid);
    const title = `The code was entered at the ${lock.model} lock, which now accepts the phone`;
    events.add({ kind: 'world', title });
    phone.receiveMessage({ type: JPushType.JPUSH_LOCK_KEY_LIST_CHANGE, data: '' });
  });
}
