import { runAction } from '@simulator/actions/runAction';
import { scanner } from '@simulator/phone/Scanner';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const button = (name: string) => journey.page.getByRole('button', { name, exact: true });
const view = () => journey.page.frameLocator('iframe');
const tap = (name: string | RegExp) => view().getByRole('button', { name }).click();
const happens = (title: string) =>
  journey.world.events.next('world', (event) => event.title.startsWith(title));

/** From the "+" of the home: points the phone at what the person sees around, by its title. */
async function scan(title: string) {
  const { page, world } = journey;
  await button('Add a Device').first().click();
  await page.getByRole('menuitem', { name: 'Scan' }).click();
  await happens('The phone looks for a QR code');
  const seen = scanner(world).view?.codes.find((one) => one.title === title);
  scanner(world).scan(seen?.code ?? '');
}

async function joinNetwork(password: string) {
  await tap(/^Maple Street 12/);
  await view().getByRole('textbox').fill(password);
  await tap('OK');
}

beforeEach(async () => {
  journey.world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
});

test('a lock whose code was scanned is bound on its page', async () => {
  const { page, world } = journey;
  await runAction(world, 'unpackLock', '{"model":"Z3R"}');
  await scan('The new Z3R lock');
  await tap('Add This Lock');
  await view().getByText('Enter this code at the lock').waitFor();
  await runAction(world, 'typeBindingCode', '');
  await page.getByRole('heading', { name: /^Z3R/ }).waitFor();
});

test('a lock is paired by Bluetooth, also after the phone has lost it', async () => {
  const { page, world } = journey;
  await runAction(world, 'unpackPairingLock', '');
  const code = 'The back of the new H1R lock';
  await scan(code);
  await happens('The phone is connected');
  await tap('Back');
  await happens('The phone has lost');

  await scan(code);
  await happens('The phone is connected');
  await view().getByText('Which Wi-Fi').waitFor();
  await runAction(world, 'losePeripheral', '');
  await tap('Try Again');
  await joinNetwork('wrong');
  await view().getByText('Please check the password').waitFor();
  await joinNetwork('maple-12');
  await page.getByRole('heading', { name: /^H1R/ }).waitFor();
});
