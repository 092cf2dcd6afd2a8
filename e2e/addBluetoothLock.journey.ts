import { runAction } from '@simulator/actions/runAction';
import { android, ios } from '@simulator/phone/phoneModels';
import { chooseModel } from './support/chooseModel';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string) => journey.page.getByRole('button', { name, exact: true }).click();

test.each([
  ['D9', android],
  ['B3', ios],
])('adds a %s lock over Bluetooth and unlocks it', async (model, phoneProperties) => {
  const { page, world } = journey;
  world.account('13800000001', { nickName: 'Robin' });
  world.phone.properties = phoneProperties;
  await startSignedIn(journey);
  await chooseModel(journey, `Tolvin ${model}`);
  await press('Start');
  // Simulates a new lock, just out of its box.
  await runAction(world, 'unpackLock', JSON.stringify({ model }));
  await page.getByText('Device authorization successful').waitFor();
  await press('Complete');
  // Closes the web page on which the user has chosen the model.
  await page.frameLocator('iframe').getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: new RegExp(`^${model} .*Online`) }).click();
  await press('蓝牙开锁');
  await page.getByText('Unlock successful').waitFor();
});
