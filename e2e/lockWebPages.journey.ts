import { waitUntil } from '@orsel/testing/waitUntil';
import { lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { visits } from '@simulator/cloud/Visits';
import { allGeneralLocks } from '@simulator/devices/general/generalLocks';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const simulate = (name: string, fields: object) =>
  runAction(journey.world, name, JSON.stringify(fields));
const webPage = () => journey.page.frameLocator('iframe').last();
/** Waits for the lock's screen, because the card on the home screen has some of the same buttons. */
const openVilla = async () => {
  await press(/^Villa/);
  await journey.page.getByLabel('Return').waitFor();
};
const pressInPage = (name: string | RegExp) => webPage().getByRole('button', { name }).click();

function findLock(name: string) {
  const found = allGeneralLocks(journey.world).find(({ lock }) => lockLabel(lock).startsWith(name));
  if (!found) {
    throw new Error(`No lock with the name ${name}`);
  }
  return found;
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  const villa = findLock('Villa');
  // Wakes the lock, which is asleep in the sample data.
  villa.status = { ...villa.status, onlineV2: 1 };
  await startSignedIn(journey);
});

test('changes the settings and the name of a lock', async () => {
  const { page } = journey;
  await press(/^Front door/);
  await press(/Settings/);
  await pressInPage(/^Volume/);
  await pressInPage(/^High/);
  await webPage().getByRole('button', { name: 'High ✓' }).waitFor();
  expect(findLock('Front door').params.lock).toMatchObject({ volume: 3 });
  await pressInPage('Back');
  await pressInPage(/^Device Name/);
  await webPage().getByRole('textbox').fill('Blue door');
  await pressInPage('OK');
  await webPage().getByText('Blue door').waitFor();
  await pressInPage('Back');
  await page.getByRole('heading', { name: 'Blue door' }).waitFor();
});

test("invites a user on the web page of the lock's users", async () => {
  const { page, world } = journey;
  const guest = world.account('13800000002', { countryCode: '86' });
  await openVilla();
  await press(/^Users/);
  await pressInPage('Add User');
  await webPage().getByLabel('Name').fill('Ming');
  await webPage().getByLabel('Phone number').fill(guest.phoneNumber);
  await pressInPage('Send Invitation');
  await webPage().getByLabel('Your password on the lock').fill('246810');
  await pressInPage('OK');
  await page.getByText('Share Success').waitFor();
  expect(guest.devices).toHaveLength(1);
});

test('creates a temporary password that opens the door until it is revoked', async () => {
  await openVilla();
  await press(/^Temporary Password/);
  await webPage().getByLabel('Can be used').selectOption('Any number of times');
  await pressInPage('Create Password');
  await webPage().getByLabel('Your password on the lock').fill('246810');
  await pressInPage('OK');
  const password = await webPage().locator('.password').textContent();
  const villa = findLock('Villa');
  await simulate('standAtLock', { lock: villa.lock.serial });
  const opensDoor = async () => {
    const { body } = await simulate('typePassword', { password });
    return JSON.parse(String(body)).opens;
  };
  expect(await opensDoor()).toBe(true);

  await pressInPage('Revoke Password');
  await webPage().getByRole('dialog').getByRole('button', { name: 'Revoke Password' }).click();
  await webPage().getByRole('button', { name: 'Create Password' }).waitFor();
  villa.synchronise();
  expect(await opensDoor()).toBe(false);
});

test('assigns an unlock record to a user', async () => {
  const { page } = journey;
  await press(/^Office/);
  await page.getByText('Mark User').click();
  await pressInPage(/^小美/);
  await pressInPage('OK');
  await page.getByText('Mark User').waitFor({ state: 'detached' });
  await page.getByText('小美', { exact: true }).waitFor();
});

test('ends the live view or the call when its web page is closed', async () => {
  const { world } = journey;
  await openVilla();
  await press(/^Live View/);
  await webPage().getByRole('button', { name: 'Light' }).waitFor();
  expect(monitorSessions(world).running).toHaveLength(1);
  await simulate('pressBack', {});
  await waitUntil(() => monitorSessions(world).running.length === 0);

  const { serial } = findLock('Villa').lock;
  await simulate('standAtLock', { lock: serial });
  await simulate('ring', { ringType: 'video' });
  const { notice } = await world.events.next('push', (event) => event.notice !== undefined);
  await simulate('tapNotification', { notice });
  await webPage().getByRole('button', { name: 'Unlock' }).waitFor();
  await simulate('pressBack', {});
  await waitUntil(() => visits(world).findPending(serial) === undefined);
});
