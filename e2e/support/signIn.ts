import type { Journey } from './journey';

type App = Pick<Journey, 'page' | 'world'>;

/** Accepts the terms on the first start. */
export async function agreeToTerms({ page }: App) {
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Agree', exact: true }).click();
}

/** Selects China on the sign-in screen. An app in English preselects Thailand. */
export async function chooseChina({ page }: App) {
  await page.getByText('Thailand').click();
  // The trial click waits until the list accepts touches. Then "C" in the index scrolls to the countries with
  // this letter. Without `force`, Playwright would refuse this click, because the index receives it and not
  // the letter.
  await page.getByText('Albania').click({ trial: true });
  await page.getByText('C', { exact: true }).last().click({ force: true });
  await page.getByText('China (+86)').click();
}

/** On the sign-in screen, requests an SMS code for a Chinese phone number and returns it. */
export async function requestSmsCode({ page, world }: App, phoneNumber: string): Promise<string> {
  await page.getByPlaceholder('Enter phone number').fill(phoneNumber);
  const consent = page.getByRole('checkbox');
  if (!(await consent.isChecked())) {
    await consent.click();
  }
  await page.getByRole('button', { name: 'Send' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: 'Yes, I am' }).click();
  const { code = '' } = await world.events.next('sms');
  return code;
}

/** Enters a code and presses "Login", as soon as no loading indicator covers the form. */
export async function enterCode({ page }: App, code: string) {
  await page.getByRole('progressbar').first().waitFor({ state: 'detached' });
  await page.getByPlaceholder('Enter verification code').fill(code);
  await page.getByRole('button', { name: 'Login' }).click();
}

/** Accepts the terms of a newly installed app, signs in and waits for the home screen. */
export async function signIn(app: App, phoneNumber = '13800000001') {
  await agreeToTerms(app);
  await chooseChina(app);
  await enterCode(app, await requestSmsCode(app, phoneNumber));
  // For new users, the profile screen opens at once and hides the tabs from `getByRole`.
  await app.page.getByRole('tab', { includeHidden: true }).first().waitFor({ state: 'attached' });
}
