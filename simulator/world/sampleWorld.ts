import { locks } from '@orsel/foundation/constants/locks';
import { getGeneralLock } from '../devices/general/generalLocks';
import { lockRegistry } from '../devices/lock/LockRegistry';
import { setClock } from '../devices/lock/setClock';
import { buildSmsBindingUrl } from '../devices/lock/smsBinding';
import { scanner } from '../phone/Scanner';
import { sampleDevices } from '../sample/devices';
import { sampleMessages } from '../sample/messages';
import { addPurchases } from '../sample/purchases';
import type { World } from './World';

const phoneNumber = '13800000001';

/** Fills the sample world: a user with a home full of devices. */
export function seedSampleWorld(world: World) {
  const now = world.clock.now();
  const ownedDevices = sampleDevices(now).map((row) => {
    if (row.categoryLvL2Name === 'Sanitizer') {
      return world.sanitizer(row);
    }
    // Tolvin and D1 locks are added to the world below.
    return row.architectureType === 'General'
      ? getGeneralLock(world.lock({ model: row.deviceModel, serial: row.sn }), row)
      : { cardRow: () => row };
  });
  // The sign-in screen preselects China (86) or Thailand (66), depending on the language. The user has an
  // account with each code.
  for (const countryCode of ['86', '66']) {
    const owner = world.account(phoneNumber, { countryCode, nickName: 'Robin', ownKey: true });
    owner.addDevices(...ownedDevices);
    owner.messages = sampleMessages(now);
  }
  for (const { deviceId, deviceModel } of sampleDevices(now)) {
    addPurchases(world, { deviceId, deviceModel });
  }
  for (const { deviceModel, sn, architectureType, extData } of sampleDevices(now)) {
    if (architectureType === 'Tolvin') {
      const knowsPhone = extData?.showType !== locks.LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH;
      const lock = world.lock({ model: deviceModel, serial: sn, knowsPhone });
      if (!knowsPhone) {
        // The user can scan the lock's QR code to add the phone again.
        scanner(world).addCode(`Your ${deviceModel} lock`, (account) =>
          buildSmsBindingUrl(lock, account),
        );
      }
    } else if (architectureType === 'D1') {
      world.d1Lock({ serial: sn, password: '246810' });
    }
  }
  // Sets the locks to the local time. By default, they have China's time zone.
  lockRegistry(world).all.forEach(setClock);
  // The user stands at a lock that the phone can manage over Bluetooth.
  lockRegistry(world).current = lockRegistry(world).findByModel('F8C');
  // The sign-in screen fills in this number.
  world.phone.lastAccount = phoneNumber;
}
