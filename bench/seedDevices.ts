import { sampleDevices } from '@simulator/sample/devices';
import type { World } from '@simulator/world/World';

export const phoneNumber = '13800000001';

/** The names of the first 1000 devices begin with this. */
export const firstDevicePrefix = 'Door 0';

export function seedDevices(world: World, count: number, countryCode = '86') {
  const samples = sampleDevices(world.clock.now());
  const rows = Array.from({ length: count }, (_, index) => {
    const sample = samples[index % samples.length];
    if (!sample) {
      throw new Error('There are no sample devices');
    }
    const id = String(index).padStart(4, '0');
    const nickname = `Door ${id}`;
    // Serial numbers have 16 characters.
    return { ...sample, sn: sample.sn.slice(0, 12) + id, deviceId: sample.deviceId + id, nickname };
  });
  const account = world.account(phoneNumber, { countryCode });
  account.addDevices(...rows.map((row) => ({ cardRow: () => row })));
}
