import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

/** Long enough for the restart of the sanitizer and the transfer of the firmware. */
const TRANSFER_TIMEOUT_MS = 60_000;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name }).last().click({ timeout: TRANSFER_TIMEOUT_MS });
const simulate = (name: string, fields = {}) =>
  runAction(journey.world, name, JSON.stringify(fields));

test('resumes an interrupted firmware update', async () => {
  const { world, page } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  const sanitizer = sanitizerRegistry(world).all.find(({ row }) => row.nickname === 'Bedroom air');
  if (!sanitizer) {
    throw new Error('There is no sanitizer in the bedroom');
  }
  // The simulated actions below apply to this sanitizer.
  await simulate('lookAtSanitizer', { sanitizer: sanitizer.serial });
  await simulate('offerSanitizerFirmware');
  const openUpdate = async () => {
    await page.getByText('Connected', { exact: true }).waitFor();
    await press('Device Information');
    await press(/New version/);
  };
  await press(/^Bedroom air/);
  await openUpdate();
  await press('Download');
  // The "mood" is the sanitizer's simulated behaviour. Here, it disconnects during the transfer.
  await simulate('chooseSanitizerMood', { mood: 'breaksLater' });
  await press('Update Now');
  await page.getByText('Update failed').waitFor({ timeout: TRANSFER_TIMEOUT_MS });
  await press('OK');

  await simulate('chooseSanitizerMood', { mood: 'well' });
  await waitUntil(() => !sanitizer.isUpgrading);
  await press('Reconnect');
  await openUpdate();
  await press('Continue updating');
  await page.getByText('transmission successful').waitFor({ timeout: TRANSFER_TIMEOUT_MS });
  // The version of the offered firmware.
  await waitUntil(() => String(sanitizer.firmware) === '1,3,1');
  await press('OK');
});
