import type { Journey } from './journey';

/** Presses the back button in the header, and waits until the screen has closed. */
export async function goBack({ page }: Journey): Promise<void> {
  const button = page.getByLabel('Return').last();
  const element = await button.elementHandle();
  await button.click();
  await element?.waitForElementState('hidden');
}
