import type { Handset } from './Handset';

/** Accepts the terms of a newly installed app and signs in. */
export async function signIn(phone: Handset) {
  await phone.pressCheckbox();
  await phone.press('Agree');
  // With spaces, as copied from the contacts.
  await phone.typeInto('Enter phone number', '138 0000 0001');
  await phone.pressCheckbox();
  await phone.press('Send');
  const page = await phone.webPage();
  const { captchaId } = JSON.parse(page.url.searchParams.get('data') ?? '{}');
  const pass = JSON.parse(await page.fetch(`pass?captchaId=${captchaId}`));
  page.say({ type: 'success', data: pass });
  const { code = '' } = await phone.world.events.next('sms');
  await phone.typeInto('Enter verification code', code);
  await phone.press('Login');
  await phone.shows('Login successful');
}
