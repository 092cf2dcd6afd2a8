import { runAction } from '@simulator/actions/runAction';
import { getQrCodes } from '@simulator/devices/sanitizer/newSanitizer';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string | RegExp) => journey.page.getByRole('button', { name, exact: true });
const press = (name: string) => button(name).last().click();
const waitForText = (text: string) => journey.page.getByText(text).last().waitFor();
const simulate = (name: string, fields = {}) =>
  runAction(journey.world, name, JSON.stringify(fields));

/** Signs in near a new sanitizer, which displays its own QR code ("own") or has no screen ("none"). */
async function startNearNewSanitizer(code: 'own' | 'none') {
  journey.world.account('13800000001', { nickName: 'Robin' });
  await startSignedIn(journey);
  await simulate('unpackSanitizer', { code });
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
  await simulate('holdCode', { code });
}

test('adds a sanitizer by its QR code and connects it to the home network', async () => {
  const sanitizer = await startNearNewSanitizer('own');
  await scan(getQrCodes(sanitizer).own);
  await waitForText('not connected to the network');
  await press('OK');
  const { page } = journey;
  await button(/^Maple Street 12/).click();
  const password = page.getByPlaceholder('Please enter password');
  await password.fill('maple-13');
  await press('Connect');
  await waitForText('Failed to connect to the network');
  await button(/^Maple Street 12/)
    .last()
    .click();
  await password.fill('maple-12');
  await press('Connect');
  await waitForText('Connected to the network successfully');
  await simulate('pressBack');
  await button(/R-M3/).filter({ hasText: 'Online' }).waitFor();
});

test('adds a sanitizer without a screen over Bluetooth', async () => {
  await startNearNewSanitizer('none');
  await chooseFromMenu('Add a Device');
  await journey.page.frameLocator('iframe').getByText('R-M2').click();
  await press('Start Scanning');
  await press('连接');
  await waitForText('not connected to the network');
  await press('Cancel');
  await button(/R-M2/).waitFor();
});

test('does not add the sanitizer of another user while its pairing mode is off', async () => {
  const sanitizer = await startNearNewSanitizer('own');
  const neighbour = journey.world.account('13900000002').addDevices(sanitizer);
  sanitizer.isPairing = false;
  // The code on the back of the sanitizer.
  await scan(getQrCodes(sanitizer).general);
  await waitForText('please rebind');
  await press('OK');
  await button('Add a Device').first().waitFor();
  expect(neighbour.hasDevice(sanitizer.serial)).toBe(true);
});
