import { journeys } from './support/journey';
import { enterCode, receiveCode, signIn } from './support/signIn';

const journey = journeys();
const phoneNumber = '13800000003';

const button = (name: string) => journey.page.getByRole('button', { name, exact: true });
const picture = () => journey.page.locator('img[src*="/files/"]').last();

test('A new user gets a picture, signs out, and finds it when he comes back', async () => {
  const { page } = journey;
  await signIn(journey, phoneNumber);
  // The app asks new users about themselves.
  await button('Profile Photo').click();
  await button('Take Photo').click();
  await page.getByText('modified successfully').waitFor();
  await page.getByLabel('Return').last().click();
  await picture().waitFor();
  await button('OK').click();

  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await page.getByText('138****0003').waitFor();
  await picture().waitFor();
  await button('Sign Out').click();
  await button('OK').click();

  await enterCode(journey, await receiveCode(journey, phoneNumber));
  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await picture().waitFor();
});
