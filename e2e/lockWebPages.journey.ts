import { waitUntil } from '@orsel/testing/waitUntil';
import { lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { visits } from '@simulator/cloud/Visits';
import { allGeneralLocks } from '@simulator/devices/general/generalLocks';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const act = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));
/** The web page in front. */
const web = () => journey.page.frameLocator('iframe').last();
/** The home's cards have some of the same buttons as its screen. */
const openVilla = async () => {
  await press(/^Villa/);
  await journey.page.getByLabel('Return').waitFor();
};
const pressInPage = (name: string | RegExp) => web().getByRole('button', { name }).click();

function lockNamed(name: string) {
  const found = allGeneralLocks(journey.world).find(({ lock }) => lockLabel(lock).startsWith(name));
  if (!found) {
    throw new Error(`There is no lock ${name}`);
  }
  return found;
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  const villa = lockNamed('Villa');
  villa.status = { ...villa.status, onlineV2: 1 };
  await startSignedIn(journey);
});

test('Robin changes what a lock is set to, and its name', async () => {
  const { page } = journey;
  await press(/^Front door/);
  await press(/Settings/);
  await pressInPage(/^Volume/);
  await pressInPage(/^High/);
  await web().getByRole('button', { name: 'High ✓' }).waitFor();
  expect(lockNamed('Front door').params.lock).toMatchObject({ volume: 3 });
  await pressInPage('Back');
  await pressInPage(/^Device Name/);
  await web().getByRole('textbox').fill('Blue door');
  await pressInPage('OK');
  await web().getByText('Blue door').waitFor();
  await pressInPage('Back');
  await page.getByRole('heading', { name: 'Blue door' }).waitFor();
});

test('Robin invites somebody on the page of the lock’s users', async () => {
  const { page, world } = journey;
  const guest = world.account('13800000002', { countryCode: '86' });
  await openVilla();
  await press(/^Users/);
  await pressInPage('Add User');
  await web().getByLabel('Name').fill('Ming');
  await web().getByLabel('Phone number').fill(guest.phoneNumber);
  await pressInPage('Send Invitation');
  await web().getByLabel('Your password on the lock').fill('246810');
  await pressInPage('OK');
  await page.getByText('Share Success').waitFor();
  expect(guest.devices).toHaveLength(1);
});

test('a temporary password of the lock’s page opens the door until Robin takes it back', async () => {
  await openVilla();
  await press(/^Temporary Password/);
  await web().getByLabel('Can be used').selectOption('Any number of times');
  await pressInPage('Create Password');
  await web().getByLabel('Your password on the lock').fill('246810');
  await pressInPage('OK');
  const password = await web().locator('.password').textContent();
  const villa = lockNamed('Villa');
  await act('standAtLock', { lock: villa.lock.serial });
  const opens = async () => {
    const { body } = await act('typePassword', { password });
    return JSON.parse(String(body)).opens;
  };
  expect(await opens()).toBe(true);

  await pressInPage('Revoke Password');
  await web().getByRole('dialog').getByRole('button', { name: 'Revoke Password' }).click();
  await web().getByRole('button', { name: 'Create Password' }).waitFor();
  villa.synchronise();
  expect(await opens()).toBe(false);
});

test('Robin tells whose key has opened the door', async () => {
  const { page } = journey;
  await press(/^Office/);
  await page.getByText('Mark User').click();
  await pressInPage(/^小美/);
  await pressInPage('OK');
  // The lock calls its cloud a few seconds later.
  await page.getByText('Mark User').waitFor({ state: 'detached' });
  await page.getByText('小美', { exact: true }).waitFor();
});

test('a page that is closed in the middle leaves no lock watching and no visitor waiting', async () => {
  const { world } = journey;
  await openVilla();
  await press(/^Live View/);
  await web().getByRole('button', { name: 'Light' }).waitFor();
  expect(monitorSessions(world).running).toHaveLength(1);
  await act('pressBack', {});
  await waitUntil(() => monitorSessions(world).running.length === 0);

  const { serial } = lockNamed('Villa').lock;
  await act('standAtLock', { lock: serial });
  await act('ring', { way: 'video' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await act('tapNotification', { notice });
  await web().getByRole('button', { name: 'Unlock' }).waitFor();
  await act('pressBack', {});
  await waitUntil(() => visits(world).findPending(serial) === undefined);
});
