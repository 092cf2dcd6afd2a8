import { journeys } from './support/journey';

const journey = journeys();

test('a person changes the phone, and sees what it receives', async () => {
  const { page, world } = journey;
  await page.goto(journey.worldPage);
  const app = page.frameLocator('[title="The app"]');
  await app.getByRole('button', { name: 'Agree', exact: true }).waitFor();
  await page.getByText('繁體中文').click();
  await app.getByRole('button', { name: '同意', exact: true }).waitFor();

  world.phone.receiveNotification('Quillmarsh', 'Somebody is at the door.', {});
  await page.getByRole('listitem').getByText('Somebody is at the door.').waitFor();
});
