import { runAction } from '@simulator/actions/runAction';
import { getQrCodes } from '@simulator/devices/sanitizer/newSanitizer';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const button = (name: string | RegExp) => journey.page.getByRole('button', { name, exact: true });
const press = (name: string) => button(name).last().click();
const shows = (text: string) => journey.page.getByText(text).last().waitFor();
const act = (name: string, fields = {}) => runAction(journey.world, name, JSON.stringify(fields));

async function standAtNew(code: 'own' | 'none') {
  journey.world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
  await act('unpackSanitizer', { code });
  const { current } = sanitizerRegistry(journey.world);
  if (!current) {
    throw new Error('There is no new sanitizer');
  }
  return current;
}

async function chooseFromMenu(name: string) {
  await button('Add a Device').first().click();
  await journey.page.getByRole('menuitem', { name }).click();
}

async function scan(code: string) {
  await chooseFromMenu('Scan');
  await act('holdCode', { code });
}

test('a sanitizer is added by its code, and its base joins the home network', async () => {
  const sanitizer = await standAtNew('own');
  await scan(getQrCodes(sanitizer).own);
  await shows('not connected to the network');
  await press('OK');
  const { page } = journey;
  await button(/^Maple Street 12/).click();
  const password = page.getByPlaceholder('Please enter password');
  await password.fill('maple-13');
  await press('Connect');
  await shows('Failed to connect to the network');
  await button(/^Maple Street 12/)
    .last()
    .click();
  await password.fill('maple-12');
  await press('Connect');
  await shows('Connected to the network successfully');
  await act('pressBack');
  await button(/R-M3/).filter({ hasText: 'Online' }).waitFor();
});

test('a sanitizer without a screen is found over Bluetooth', async () => {
  await standAtNew('none');
  await chooseFromMenu('Add a Device');
  await journey.page.frameLocator('iframe').getByText('R-M2').click();
  await press('Start Scanning');
  await press('连接');
  await shows('not connected to the network');
  await press('Cancel');
  await button(/R-M2/).waitFor();
});

test("a neighbour's sanitizer stays theirs as long as nobody has it show its code", async () => {
  const sanitizer = await standAtNew('own');
  const neighbour = journey.world.account('13900000002').addDevices(sanitizer);
  sanitizer.isPairing = false;
  await scan(getQrCodes(sanitizer).general);
  await shows('please rebind');
  await press('OK');
  await button('Add a Device').first().waitFor();
  expect(neighbour.hasDevice(sanitizer.serial)).toBe(true);
});
