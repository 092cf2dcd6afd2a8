import { storeSignedInUser } from '@orsel/testing/storeSignedInUser';
import { setWorld } from '@platform/simulated/world';
import { storage } from '@platform/storage';
import { accounts } from '@simulator/cloud/accounts/Accounts';
import type { Journey } from './journey';

export async function startSignedIn(journey: Journey, phoneNumber = '13800000001') {
  const { world } = journey;
  const account = accounts(world).findOrCreate('86', phoneNumber);
  // Stores a signed-in user in this process, and then copies the stored data to the browser.
  setWorld({ id: world.id, simulator: '' });
  const user = world.signIn(account);
  storeSignedInUser(user, account.certificates[0]);
  const names = await storage.allKeys();
  const values = await Promise.all(names.map((name) => storage.get(name)));
  await journey.startApp(
    Object.fromEntries(names.map((name, index) => [`${world.id}/${name}`, values[index] ?? ''])),
  );
  // A new user's profile screen hides the tabs from `getByRole`.
  const tabs = journey.page.getByRole('tab', { includeHidden: true });
  await tabs.first().waitFor({ state: 'attached' });
}
