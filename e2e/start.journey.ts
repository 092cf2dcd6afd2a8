import { setUpJourney } from './support/journey';

const journey = setUpJourney();

test('requests consent on the first start only', async () => {
  const { page } = journey;
  await journey.startApp();
  const agree = page.getByRole('button', { name: 'Agree', exact: true });

  await agree.click();
  await page.getByText('Read and agree to the complete "User').waitFor();

  await page.getByRole('checkbox').click();
  await agree.click();
  await page.getByRole('button', { name: 'Login' }).waitFor();

  await journey.restartApp();
  await journey.page.getByRole('button', { name: 'Login' }).waitFor();
  expect(await journey.page.getByRole('dialog').count()).toBe(0);
});
