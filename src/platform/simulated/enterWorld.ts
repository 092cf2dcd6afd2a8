import { storage } from '../storage';
import { connectPhone, disconnectPhone } from './connection';
import { databaseFiles } from './databaseFiles';
import { setSimulatedPhone } from './phone';
import { setWorld, type WorldAddress } from './world';

/** Connects the app to the simulated phone of a world. */
export async function enterWorld(world: WorldAddress): Promise<void> {
  setWorld(world);
  const phone = await connectPhone(world);
  if (phone.wiped) {
    // The world was reset. The browser still has the data from before.
    await storage.removeMany(await storage.allKeys());
    await databaseFiles().removeFolder(world.id);
  }
  setSimulatedPhone(phone);
}

export function leaveWorld() {
  disconnectPhone();
}
