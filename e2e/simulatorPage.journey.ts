import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import { setUpJourney } from './support/journey';

const journey = setUpJourney();

test('changes the language of the phone, and shows its notifications', async () => {
  const { page, world } = journey;
  await page.goto(journey.simulatorUrl);
  const app = page.frameLocator('[title="The app"]');
  await app.getByRole('button', { name: 'Agree', exact: true }).waitFor();
  await page.getByText('繁體中文').click();
  await app.getByRole('button', { name: '同意', exact: true }).waitFor();

  world.phone.receiveNotification('Quillmarsh', 'Somebody is at the door.', {});
  await page.getByRole('listitem').getByText('Somebody is at the door.').waitFor();
});

test('shows which theme the lock displays for a user', async () => {
  const { page, world } = journey;
  const { people, themes } = getGeneralLock(world.lock({ model: 'Z3R' }));
  // Robin has the ID 1, and the theme "Hills" the ID 3.
  themes.getChoice(people.requireUser(1)).themeId = 3;
  await page.goto(journey.simulatorUrl);
  await page.getByRole('img', { name: 'Robin' }).locator('img[src*=theme-hills]').waitFor();
});
