import type { World } from '@simulator/world/World';
import type { BrowserContext } from 'playwright-core';
import { signIn } from '../e2e/support/signIn';
import { firstDevicePrefix, phoneNumber, seedDevices } from './seedDevices';

interface HomeOptions {
  world: World;
  phone: BrowserContext;
  url: string;
  count: number;
}

export interface PreparedHome {
  /** The home screen has loaded when a text that begins with this is visible. */
  readonly text: string;
  readonly storageState: Awaited<ReturnType<BrowserContext['storageState']>>;
}

/** Signs in a user with `count` devices. Each measured start uses a copy of this phone's data. */
export async function prepareHome({
  world,
  phone,
  url,
  count,
}: HomeOptions): Promise<PreparedHome> {
  seedDevices(world, count);
  const page = await phone.newPage();
  await page.goto(url);
  await signIn({ page, world }, phoneNumber);
  await page.getByText(firstDevicePrefix).first().waitFor();
  // The app stores the devices after it has shown them.
  await page.waitForTimeout(1000);
  const storageState = await phone.storageState({ indexedDB: true });
  await phone.close();
  return { text: firstDevicePrefix, storageState };
}
