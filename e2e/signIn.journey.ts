import { journeys } from './support/journey';
import { agreeToTerms, chooseChina, enterCode, requestSmsCode, signIn } from './support/signIn';

const journey = journeys();
const hour = 3_600_000;

test('a new user signs in and stays signed in', async () => {
  await journey.startApp();
  await signIn(journey);
  await journey.page.getByText('Personal Information').waitFor();
  await journey.restartApp();
  await journey.page.getByRole('tab', { name: 'Home' }).waitFor();
});

test('five wrong codes keep a user out for a day', async () => {
  const { page, world } = journey;
  await journey.startApp();
  await agreeToTerms(journey);
  await chooseChina(journey);
  const code = await requestSmsCode(journey, '13800000002');
  for (const answer of [
    'Verification code error',
    'Verification code error',
    'you have 2 attempts remaining',
    'you have 1 attempts remaining',
    'Please try again after 24 hours',
  ]) {
    await enterCode(journey, '111111');
    await page.getByText('Loading').waitFor({ state: 'detached' });
    await page.getByText(answer).waitFor();
  }
  await enterCode(journey, code);
  await page.getByText('Please try again after 24 hours').waitFor();

  world.clock.advance(24 * hour + 1000);
  await journey.restartApp();
  await chooseChina(journey);
  await enterCode(journey, await requestSmsCode(journey, '13800000002'));
  await journey.page.getByText('Personal Information').waitFor();
});
