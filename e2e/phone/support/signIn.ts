import type { PhoneDriver } from './PhoneDriver';

/** Accepts the terms of a newly installed app and signs in. */
export async function signIn(phone: PhoneDriver) {
  await phone.pressCheckbox();
  await phone.press('Agree');
  // With spaces, as copied from the contacts.
  await phone.typeInto('Enter phone number', '138 0000 0001');
  await phone.pressCheckbox();
  await phone.press('Send');
  const page = await phone.waitForWebPage();
  const { captchaId } = JSON.parse(page.url.searchParams.get('data') ?? '{}');
  const captchaResult = JSON.parse(await page.fetch(`pass?captchaId=${captchaId}`));
  page.postMessage({ type: 'success', data: captchaResult });
  const { code = '' } = await phone.world.events.next('sms');
  await phone.typeInto('Enter verification code', code);
  await phone.press('Login');
  await phone.waitForText('Login successful');
}
