import { waitUntil } from '@orsel/testing/waitUntil';
import { runAction } from '@simulator/actions/runAction';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

/** The sanitizer restarts for each transfer. */
const LONGEST_TRANSFER = 60_000;

const press = (name: string | RegExp) =>
  journey.page.getByRole('button', { name }).last().click({ timeout: LONGEST_TRANSFER });
const act = (name: string, fields = {}) => runAction(journey.world, name, JSON.stringify(fields));

test('new firmware goes on where its transfer has broken off', async () => {
  const { world, page } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  const sanitizer = sanitizerRegistry(world).all.find(({ row }) => row.nickname === 'Bedroom air');
  if (!sanitizer) {
    throw new Error('There is no sanitizer in the bedroom');
  }
  await act('lookAtSanitizer', { sanitizer: sanitizer.serial });
  await act('offerSanitizerFirmware');
  const openOffer = async () => {
    await page.getByText('Connected', { exact: true }).waitFor();
    await press('Device Information');
    await press(/New version/);
  };
  await press(/^Bedroom air/);
  await openOffer();
  await press('Download');
  await act('chooseSanitizerMood', { mood: 'breaksLater' });
  await press('Update Now');
  await page.getByText('Update failed').waitFor({ timeout: LONGEST_TRANSFER });
  await press('OK');

  await act('chooseSanitizerMood', { mood: 'well' });
  await waitUntil(() => !sanitizer.isUpgrading);
  await press('Reconnect');
  await openOffer();
  await press('Continue updating');
  await page.getByText('transmission successful').waitFor({ timeout: LONGEST_TRANSFER });
  await waitUntil(() => String(sanitizer.firmware) === '1,3,1');
  await press('OK');
});
