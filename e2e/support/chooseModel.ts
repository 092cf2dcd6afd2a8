import type { Journey } from './journey';

/** From the "+" of the home to the guide of a model. */
export async function chooseModel({ page }: Journey, name: string) {
  await page.getByRole('button', { name: 'Add a Device' }).first().click();
  await page.getByRole('menuitem', { name: 'Add a Device' }).click();
  await page.frameLocator('iframe').getByRole('button', { name }).click();
}
