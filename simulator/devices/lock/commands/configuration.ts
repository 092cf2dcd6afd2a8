import { HOUR } from '../../../world/Clock';
import { encodeClock, encodeId, encodeZone, u16 } from '../fields';
import type { Lock } from '../Lock';

export const encodeLockClock = ({ world, time }: Lock) =>
  encodeClock(world.clock.now() + time.offset + time.zone * HOUR);

const bit = (isSet: boolean, position: number) => (isSet ? 2 ** position : 0);

function encodeSettings({ settings, adminPassword }: Lock): Buffer {
  const { sound, wifi, remote, closeCheck, upload, antiPry } = settings;
  return u16(
    bit(sound, 0) +
      bit(wifi, 1) +
      bit(remote, 2) +
      bit(closeCheck, 3) +
      bit(upload, 9) +
      bit(adminPassword !== undefined, 11) +
      bit(antiPry, 14),
  );
}

export function encodeConfiguration(lock: Lock): Buffer {
  const answer = Buffer.alloc(lock.faults.noVolume ? 144 : 145);
  const put = (offset: number, field: Uint8Array) => answer.set(field, offset);
  const putVersion = (offset: number, [major, minor, build]: Lock['firmware']) => {
    put(offset, Buffer.of(major, minor));
    answer.writeUInt32LE(build, offset + 2);
  };

  put(2, encodeLockClock(lock));
  answer[14] = lock.battery;
  put(16, encodeId(lock.serial));
  putVersion(24, lock.firmware);
  if (lock.newFirmware) {
    // Bit 6: a new major version, which the app calls an upgrade. Bit 0: any other update.
    answer[30] = lock.isUpgradeReady ? 0x40 : 1;
  }
  putVersion(31, lock.newFirmware ?? [0, 0, 0]);
  answer[37] = encodeZone(lock.time.zone);
  put(40, encodeSettings(lock));
  answer[42] = lock.unlockModes;

  const name = Buffer.from(lock.network?.ssid ?? '');
  const password = Buffer.from(lock.network?.password ?? '');
  // The first byte is the security type: 2 with a password, 0 without.
  put(43, Buffer.of(password.length > 0 ? 2 : 0, name.length, password.length));
  put(46, name);
  put(46 + name.length, password);
  if (!lock.faults.noVolume) {
    answer[144] = lock.volume;
  }
  return answer;
}
