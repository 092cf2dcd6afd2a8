import { runAction } from '@simulator/actions/runAction';
import { scanner } from '@simulator/phone/Scanner';
import { chooseModel } from './support/chooseModel';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string) => journey.page.getByRole('button', { name, exact: true });

const confirm = () => journey.page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();

/** Scans one of the QR codes near the phone, chosen by its title. */
async function scan(title: string) {
  const { world } = journey;
  await button('Scan to Bind').click();
  await world.events.next('world', (event) => event.title === 'The scanner is open');
  const qrCode = scanner(world).view?.codes.find((code) => code.title === title);
  scanner(world).scan(qrCode?.code ?? '');
}

test('adds a new lock by its QR code and rejects other codes', async () => {
  const { page, world } = journey;
  world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
  // Simulates a new lock, just out of its box.
  await runAction(world, 'unpackLock', '{"model":"Z3R"}');
  await chooseModel(journey, 'Tolvin Z3R');
  await scan('A parcel');
  await page.getByText('Please scan the correct QR code').waitFor();
  await confirm();
  await scan("The neighbour's lock");
  await page.getByText('Do not add repeatedly').waitFor();
  await confirm();

  await scan('The new Z3R lock');
  await button('Input Completed').click();
  await page.getByRole('dialog').getByRole('textbox').fill('Back door');
  await confirm();
  await page.getByRole('heading', { name: 'Back door' }).waitFor();
  await runAction(world, 'pressBack', '');
  await page.getByRole('button', { name: 'Back door, Online' }).waitFor();
});
