import { devices } from '@simulator/sample/devices';
import type { World } from '@simulator/world/World';
import type { BrowserContext } from 'playwright-core';
import { signIn } from '../e2e/support/signIn';

interface Move {
  world: World;
  phone: BrowserContext;
  address: string;
  count: number;
}

export interface MovedIn {
  /** What the names that show first begin with. */
  readonly text: string;
  /** What the app has kept on the phone. */
  readonly storageState: Awaited<ReturnType<BrowserContext['storageState']>>;
}

const phoneNumber = '13800000001';

/** Signs somebody with so many devices in, whose phone can then be copied for each start. */
export async function moveIn({ world, phone, address, count }: Move): Promise<MovedIn> {
  const samples = devices(world.clock.now());
  const rows = Array.from({ length: count }, (_, index) => {
    const sample = samples[index % samples.length];
    if (!sample) {
      throw new Error('There are no sample devices');
    }
    const id = String(index).padStart(4, '0');
    const nickname = `Door ${id}`;
    return { ...sample, sn: sample.sn.slice(0, 12) + id, deviceId: sample.deviceId + id, nickname };
  });
  world.account(phoneNumber).owns(...rows.map((row) => ({ cardRow: () => row })));

  const page = await phone.newPage();
  await page.goto(address);
  await signIn({ page, world }, phoneNumber);
  await page.getByText('Door 0').first().waitFor();
  await page.waitForTimeout(1000);
  const storageState = await phone.storageState({ indexedDB: true });
  await phone.close();
  return { text: 'Door 0', storageState };
}
