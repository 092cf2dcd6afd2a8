import type { GeneralLock } from '@simulator/devices/general/GeneralLock';
import { allGeneralLocks } from '@simulator/devices/general/generalLocks';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();
let generalLock: GeneralLock;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last().click();
const shows = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();

const goBack = () => journey.page.getByLabel('Return').last().click();

/** In the library: Robin makes a theme of a photo. */
async function takePhoto() {
  await press(/^Add/);
  await press('Album');
}

/** Of the theme on show. */
async function deleteTheme() {
  await press('Delete');
  await journey.page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
}

beforeEach(async () => {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  const [front] = allGeneralLocks(journey.world).filter(({ lock }) => lock.model === 'Z3R');
  if (!front) {
    throw new Error('The front door has no lock');
  }
  generalLock = front;
  await press(/^Front door/);
  await press(/^Theme/);
  await press(/^Selected Theme/);
});

test('Robin chooses a picture, takes one of his own instead, and deletes it', async () => {
  await press('Hills');
  await press('Select');
  await shows('Lock setting in progress');
  generalLock.synchronise();
  await shows('Set theme【Hills】for user【Robin】Success');
  await goBack();

  await takePhoto();
  await shows('Already set for user');
  generalLock.synchronise();
  await shows('Set theme【Theme】for user【Robin】Success');
  await press('Theme, Current');
  await deleteTheme();
  await shows('Deleting theme');
  generalLock.synchronise();
  await shows('Theme has been deleted');
  await journey.page.getByRole('button', { name: 'Dawn, Current' }).waitFor();
});

test('a lock that refuses keeps what it has', async () => {
  generalLock.themes.nextResult = 1;
  await press('Hills');
  await press('Select');
  await shows('Lock setting in progress');
  generalLock.synchronise();
  await shows('Set theme【Hills】for user【Robin】Failed');
  await goBack();

  await takePhoto();
  await shows('Already set for user');
  generalLock.synchronise();
  await shows('Set theme【Theme】for user【Robin】Failed');
  await press('Theme');
  await deleteTheme();
  await shows('Deleting theme');
  generalLock.synchronise();
  await shows('Delete theme【Theme】Failed');
  await press('Select');
});

test('an offline lock is asked for nothing, and the photo is there for later', async () => {
  const offline = 'The door lock is not online and cannot be operated remotely in real time';
  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  await press('Hills');
  await press('Select');
  await shows(offline);
  await press('OK');
  await goBack();

  await takePhoto();
  await shows(offline);
  await press('OK');
  await press('Theme');
  await deleteTheme();
  await shows(offline);
  await press('OK');
  await press('Delete');
  expect(generalLock.tasks).toEqual([]);
});
