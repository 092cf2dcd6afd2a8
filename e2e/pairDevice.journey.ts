import { runAction } from '@simulator/actions/runAction';
import { scanner } from '@simulator/phone/Scanner';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string) => journey.page.getByRole('button', { name, exact: true });
const webPage = () => journey.page.frameLocator('iframe');
const pressInPage = (name: string | RegExp) => webPage().getByRole('button', { name }).click();
const waitForEvent = (titleStart: string) =>
  journey.world.events.next('world', (event) => event.title.startsWith(titleStart));

/** Scans one of the QR codes near the phone, chosen by its title. */
async function scan(title: string) {
  const { page, world } = journey;
  await button('Add a Device').first().click();
  await page.getByRole('menuitem', { name: 'Scan' }).click();
  await waitForEvent('The scanner is open');
  const qrCode = scanner(world).view?.codes.find((code) => code.title === title);
  scanner(world).scan(qrCode?.code ?? '');
}

async function joinNetwork(password: string) {
  await pressInPage(/^Maple Street 12/);
  await webPage().getByRole('textbox').fill(password);
  await pressInPage('OK');
}

beforeEach(async () => {
  journey.world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
});

test('adds a scanned lock with a code that is entered on the lock', async () => {
  const { page, world } = journey;
  await runAction(world, 'unpackLock', '{"model":"Z3R"}');
  await scan('The new Z3R lock');
  await pressInPage('Add This Lock');
  await webPage().getByText('Enter this code at the lock').waitFor();
  await runAction(world, 'typeBindingCode', '');
  await page.getByRole('heading', { name: /^Z3R/ }).waitFor();
});

test('pairs a lock over Bluetooth, even after a lost connection', async () => {
  const { page, world } = journey;
  await runAction(world, 'unpackPairingLock', '');
  const qrCodeTitle = 'The back of the new H1R lock';
  await scan(qrCodeTitle);
  await waitForEvent('The phone is connected');
  await pressInPage('Back');
  await waitForEvent('The phone is disconnected');

  await scan(qrCodeTitle);
  await waitForEvent('The phone is connected');
  await webPage().getByText('Which Wi-Fi').waitFor();
  await runAction(world, 'losePeripheral', '');
  await pressInPage('Try Again');
  await joinNetwork('wrong');
  await webPage().getByText('Please check the password').waitFor();
  await joinNetwork('maple-12');
  await page.getByRole('heading', { name: /^H1R/ }).waitFor();
});
