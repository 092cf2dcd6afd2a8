import type { Journey } from './journey';

/** From the home screen, opens the instructions for adding a device of this model. */
export async function chooseModel({ page }: Journey, model: string) {
  await page.getByRole('button', { name: 'Add a Device' }).first().click();
  await page.getByRole('menuitem', { name: 'Add a Device' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: model }).click();
}
