import { accounts } from '@simulator/cloud/accounts/Accounts';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { enterCode, requestSmsCode, signIn } from './support/signIn';

const journey = setUpJourney();
const phoneNumber = '13800000003';

const button = (name: string) => journey.page.getByRole('button', { name, exact: true });
const userPhoto = () => journey.page.locator('img[src*="/files/"]').last();

test('keeps the photo and name of a new user after signing out and in again', async () => {
  const { page } = journey;
  await journey.startApp();
  await signIn(journey, phoneNumber);
  // After the first sign-in, the app opens the profile.
  await button('Profile Photo').click();
  await button('Take Photo').click();
  await page.getByText('modified successfully').waitFor();
  await goBack(journey);
  await userPhoto().waitFor();
  await page.getByText('Nickname', { exact: true }).click();
  await page.getByRole('textbox', { name: 'Please enter a nickname' }).fill('Robin 小红');
  await button('Save').click();
  await button('Nickname Robin 小红').waitFor();
  await button('OK').click();

  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await page.getByText('138****0003').waitFor();
  await userPhoto().waitFor();
  await button('Sign Out').click();
  await button('OK').click();

  await enterCode(journey, await requestSmsCode(journey, phoneNumber));
  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await userPhoto().waitFor();
  await page.getByText('Robin 小红', { exact: true }).waitFor();
});

test('deletes an account only when it has no devices', async () => {
  const { page, world } = journey;
  const account = world.account(phoneNumber).addDevices(world.lock());
  await journey.startApp();
  await signIn(journey, phoneNumber);
  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await button('Security Center').click();

  const securityCenter = page.frameLocator('iframe');
  const requestDeletion = async () => {
    await securityCenter.getByRole('button', { name: 'Delete Account' }).click();
    await securityCenter.getByRole('button', { name: 'Continue' }).click();
  };
  await requestDeletion();
  await securityCenter.getByText('There are still devices').waitFor();
  await securityCenter.getByRole('button', { name: 'OK' }).click();

  account.devices.length = 0;
  await requestDeletion();
  const { code = '' } = await world.events.next('sms');
  await page.getByRole('textbox').last().fill(code);
  await button('Delete Account').click();
  await button('OK').click();
  await page.getByPlaceholder('Enter phone number').waitFor();
  expect(accounts(world).find('86', phoneNumber)).toBeUndefined();
});
