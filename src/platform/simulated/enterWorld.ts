import { storage } from '../storage';
import { connectPhone, disconnectPhone } from './connection';
import { databaseFiles } from './databaseFiles';
import { setSimulatedPhone } from './phone';
import { setWorld, type WorldAddress } from './world';

/** Puts the app on the simulated phone of a world. A test calls it for each world of its own. */
export async function enterWorld(world: WorldAddress): Promise<void> {
  setWorld(world);
  const phone = await connectPhone(world);
  if (phone.wiped) {
    await storage.removeMany(await storage.allKeys());
    await databaseFiles().removeFolder(world.id);
  }
  setSimulatedPhone(phone);
}

export function leaveWorld() {
  disconnectPhone();
}
