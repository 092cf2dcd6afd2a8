import { generalLock } from '../devices/general/generalLocks';
import { locksAround } from '../devices/lock/LocksAround';
import { devices } from '../sample/devices';
import { notices } from '../sample/notices';
import { HOUR } from './Clock';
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
    const owner = world.account(phoneNumber, { countryCode, nickName: 'Robin' });
    owner.owns(...owned);
    owner.messages = notices(now);
  }
  for (const { deviceModel, sn, architectureType } of devices(now)) {
    if (architectureType === 'Tolvin') {
      world.lock({ model: deviceModel, serial: sn, knowsPhone: true });
    } else if (architectureType === 'D1') {
      world.d1Lock({ serial: sn, password: '246810' });
    }
  }
  const hoursEast = -new Date(now).getTimezoneOffset() / 60;
  for (const { time } of locksAround(world).all) {
    // Locks know whole hours only; somebody has set the rest by hand.
    time.zone = Math.trunc(hoursEast);
    time.offset = (hoursEast % 1) * HOUR;
  }
  locksAround(world).atHand = locksAround(world).ofModel('F8C');
  world.phone.lastAccount = phoneNumber;
}
