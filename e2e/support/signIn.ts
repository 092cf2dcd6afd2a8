import type { Journey } from './journey';

type Phone = Pick<Journey, 'page' | 'world'>;

/** The first start's question. */
export async function agreeToTerms({ page }: Phone) {
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Agree', exact: true }).click();
}

/** On the sign-in screen, which begins with another country for whoever is new. */
export async function chooseChina({ page }: Phone) {
  await page.getByText('Thailand').click();
  // The letter itself takes no touches, so that nothing else waits until the list does.
  await page.getByText('Albania').click({ trial: true });
  await page.getByText('C', { exact: true }).last().click({ force: true });
  await page.getByText('China (+86)').click();
}

/** On the sign-in screen: has a code sent to a number of mainland China, and gives it. */
export async function requestSmsCode({ page, world }: Phone, phoneNumber: string): Promise<string> {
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

/** Types a code, whatever it is, and signs in with it, as soon as nothing lies over the form. */
export async function enterCode({ page }: Phone, code: string) {
  await page.getByRole('progressbar').first().waitFor({ state: 'detached' });
  await page.getByPlaceholder('Enter verification code').fill(code);
  await page.getByRole('button', { name: 'Login' }).click();
}

/** From the very first start to the main screen. */
export async function signIn(phone: Phone, phoneNumber = '13800000001') {
  await agreeToTerms(phone);
  await chooseChina(phone);
  await enterCode(phone, await requestSmsCode(phone, phoneNumber));
  // New users are led on to their own data at once, and nobody reads there that it was successful.
  await phone.page.getByRole('tab', { includeHidden: true }).first().waitFor({ state: 'attached' });
}
