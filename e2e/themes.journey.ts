import type { GeneralLock } from '@simulator/devices/general/GeneralLock';
import { allGeneralLocks } from '@simulator/devices/general/generalLocks';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();
let generalLock: GeneralLock;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const waitForText = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();

async function addThemeFromPhoto() {
  await press(/^Add/);
  await press('Album');
}

async function deleteTheme() {
  await press('Delete');
  await journey.page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  const [frontDoorLock] = allGeneralLocks(journey.world).filter(({ lock }) => lock.model === 'Z3R');
  if (!frontDoorLock) {
    throw new Error('The front door has no lock');
  }
  generalLock = frontDoorLock;
  await press(/^Front door/);
  await press(/^Theme/);
  await press(/^Selected Theme/);
});

test('selects a theme, adds one from a photo and deletes it', async () => {
  await press('Hills');
  await press('Select');
  await waitForText('Lock setting in progress');
  generalLock.synchronise();
  await waitForText('Set theme【Hills】for user【Robin】Success');
  await goBack(journey);

  await addThemeFromPhoto();
  await waitForText('Already set for user');
  generalLock.synchronise();
  await waitForText('Set theme【Theme】for user【Robin】Success');
  await press('Theme, Current');
  await deleteTheme();
  await waitForText('Deleting theme');
  generalLock.synchronise();
  await waitForText('Theme has been deleted');
  await journey.page.getByRole('button', { name: 'Dawn, Current' }).waitFor();
});

test('keeps the current theme when the lock rejects a change', async () => {
  // All changes fail with this result.
  generalLock.themes.nextResult = 1;
  await press('Hills');
  await press('Select');
  await waitForText('Lock setting in progress');
  generalLock.synchronise();
  await waitForText('Set theme【Hills】for user【Robin】Failed');
  await goBack(journey);

  await addThemeFromPhoto();
  await waitForText('Already set for user');
  generalLock.synchronise();
  await waitForText('Set theme【Theme】for user【Robin】Failed');
  await press('Theme');
  await deleteTheme();
  await waitForText('Deleting theme');
  generalLock.synchronise();
  await waitForText('Delete theme【Theme】Failed');
  // If the theme had been deleted, its screen would have closed.
  await press('Select');
});

test('sends nothing to an offline lock, but keeps the new photo', async () => {
  const offline = 'The door lock is not online and cannot be operated remotely in real time';
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  await press('Hills');
  await press('Select');
  await waitForText(offline);
  await press('OK');
  await goBack(journey);

  await addThemeFromPhoto();
  await waitForText(offline);
  await press('OK');
  await press('Theme');
  await deleteTheme();
  await waitForText(offline);
  await press('OK');
  // If the theme had been deleted, its screen would have closed.
  await press('Delete');
  expect(generalLock.tasks).toEqual([]);
});
