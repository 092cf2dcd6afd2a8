import { locks } from '@orsel/foundation/constants/locks';
import { generalLock } from '../devices/general/generalLocks';
import { locksAround } from '../devices/lock/LockRegistry';
import { setClock } from '../devices/lock/setClock';
import { smsAddress } from '../devices/lock/smsBinding';
import { scanner } from '../phone/Scanner';
import { devices } from '../sample/devices';
import { notices } from '../sample/messages';
import { addPurchases } from '../sample/purchases';
import type { World } from './World';

const phoneNumber = '13800000001';

/** Furnishes the world that people see first: somebody with a home full of devices. */
export function furnishSample(world: World) {
  const now = world.clock.now();
  const owned = devices(now).map((row) => {
    if (row.categoryLvL2Name === 'Sanitizer') {
      return world.sanitizer(row);
    }
    return row.architectureType === 'General'
      ? generalLock(world.lock({ model: row.deviceModel, serial: row.sn }), row)
      : { cardRow: () => row };
  });
  // The English app begins with Thailand, the Chinese one with China: the number is good for both.
  for (const countryCode of ['86', '66']) {
    const owner = world.account(phoneNumber, { countryCode, nickName: 'Robin', ownKey: true });
    owner.owns(...owned);
    owner.messages = notices(now);
  }
  for (const { deviceId, deviceModel } of devices(now)) {
    addPurchases(world, { deviceId, deviceModel });
  }
  for (const { deviceModel, sn, architectureType, extData } of devices(now)) {
    if (architectureType === 'Tolvin') {
      const knowsPhone = extData?.showType !== locks.LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH;
      const lock = world.lock({ model: deviceModel, serial: sn, knowsPhone });
      if (!knowsPhone) {
        scanner(world).show(`Your ${deviceModel} lock`, (reader) => smsAddress(lock, reader));
      }
    } else if (architectureType === 'D1') {
      world.d1Lock({ serial: sn, password: '246810' });
    }
  }
  locksAround(world).all.forEach(setClock);
  locksAround(world).atHand = locksAround(world).ofModel('F8C');
  world.phone.lastAccount = phoneNumber;
}
