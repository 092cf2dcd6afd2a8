import { setUpJourney } from './support/journey';
import { agreeToTerms, chooseChina, enterCode, requestSmsCode, signIn } from './support/signIn';

const journey = setUpJourney();
const HOUR_MS = 3_600_000;

test('signs a new user in, and keeps them signed in after a restart', async () => {
  await journey.startApp();
  await signIn(journey);
  await journey.page.getByText('Personal Information').waitFor();
  await journey.restartApp();
  await journey.page.getByRole('tab', { name: 'Home' }).waitFor();
});

test('blocks sign-in for 24 hours after five wrong codes', async () => {
  const { page, world } = journey;
  await journey.startApp();
  await agreeToTerms(journey);
  await chooseChina(journey);
  const code = await requestSmsCode(journey, '13800000002');
  for (const errorText of [
    'Verification code error',
    'Verification code error',
    'you have 2 attempts remaining',
    'you have 1 attempts remaining',
    'Please try again after 24 hours',
  ]) {
    await enterCode(journey, '111111');
    await page.getByText('Loading').waitFor({ state: 'detached' });
    await page.getByText(errorText).waitFor();
  }
  await enterCode(journey, code);
  await page.getByText('Please try again after 24 hours').waitFor();

  world.clock.advance(24 * HOUR_MS + 1000);
  await journey.restartApp();
  await chooseChina(journey);
  await enterCode(journey, await requestSmsCode(journey, '13800000002'));
  await journey.page.getByText('Personal Information').waitFor();
});
