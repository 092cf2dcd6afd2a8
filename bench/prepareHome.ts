import type { World } from '@simulator/world/World';
import type { BrowserContext } from 'playwright-core';
import { signIn } from '../e2e/support/signIn';
import { firstDoor, furnish, phoneNumber } from './seedDevices';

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

/** Signs somebody with so many devices in, whose phone can then be copied for each start. */
export async function moveIn({ world, phone, address, count }: Move): Promise<MovedIn> {
  furnish(world, count);
  const page = await phone.newPage();
  await page.goto(address);
  await signIn({ page, world }, phoneNumber);
  await page.getByText(firstDoor).first().waitFor();
  await page.waitForTimeout(1000);
  const storageState = await phone.storageState({ indexedDB: true });
  await phone.close();
  return { text: firstDoor, storageState };
}
