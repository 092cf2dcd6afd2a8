import type { Journey } from './journey';

type App = Pick<Journey, 'page' | 'world'>;

export async function agreeToTerms({ page }: App) {
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Agree', exact: true }).click();
}

/** Selects China on the sign-in screen. An app in English preselects Thailand. */
export async function chooseChina({ page }: App) {
  await page.getByText('Thailand').click();
  // Waits until the list accepts touches.
  await page.getByText('Albania').click({ trial: true });
  // Presses "C" in the strip of letters, which scrolls the list. `force`: the strip handles the click, not
  // the letter.
  await page.getByText('C', { exact: true }).last().click({ force: true });
  await page.getByText('China (+86)').click();
}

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

export async function enterCode({ page }: App, code: string) {
  await page.getByRole('progressbar').first().waitFor({ state: 'detached' });
  await page.getByPlaceholder('Enter verification code').fill(code);
  await page.getByRole('button', { name: 'Login' }).click();
}

export async function signIn(app: App, phoneNumber = '13800000001') {
  await agreeToTerms(app);
  await chooseChina(app);
  await enterCode(app, await requestSmsCode(app, phoneNumber));
  // A new user's profile screen hides the tabs from `getByRole`.
  await app.page.getByRole('tab', { includeHidden: true }).first().waitFor({ state: 'attached' });
}
