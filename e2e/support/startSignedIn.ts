import { storeSignedInUser } from '@orsel/testing/storeSignedInUser';
import { setWorld } from '@platform/simulated/world';
import { storage } from '@platform/storage';
import { accounts } from '@simulator/cloud/accounts/Accounts';
import type { Journey } from './journey';

/** Starts the app for somebody who has signed in on this phone before. */
export async function startSignedIn(journey: Journey, phoneNumber = '13800000001') {
  const { world } = journey;
  const account = accounts(world).findOrCreate('86', phoneNumber);
  setWorld({ id: world.id, simulator: '' });
  const user = world.signIn(account);
  storeSignedInUser(user, account.certificates[0]);
  const names = await storage.allKeys();
  const texts = await Promise.all(names.map((name) => storage.get(name)));
  await journey.startApp(
    Object.fromEntries(names.map((name, place) => [`${world.id}/${name}`, texts[place] ?? ''])),
  );
  // Somebody without a name may have been led on to their own data already.
  const tabs = journey.page.getByRole('tab', { includeHidden: true });
  await tabs.first().waitFor({ state: 'attached' });
}
