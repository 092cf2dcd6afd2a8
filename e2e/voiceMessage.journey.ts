import { runAction } from '@simulator/actions/runAction';
import { audio } from '@simulator/phone/Audio';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const press = (name: string | RegExp) => journey.page.getByRole('button', { name }).last().click();

async function openVoiceMessage() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await press('Front door, Online, New version');
  await press(/^Users/);
  await press('小美');
  await press(/^Voice message/);
  return journey.page.frameLocator('iframe');
}

test('records, plays and saves a voice message, and stops recording when the page is closed', async () => {
  const { world } = journey;
  const webPage = await openVoiceMessage();
  const pressInPage = (name: string) => webPage.getByRole('button', { name, exact: true }).click();
  const waitForEvent = (start: string) =>
    world.events.next('world', ({ title }) => title.startsWith(start));

  await pressInPage('Record');
  await waitForEvent('Recording started');
  await pressInPage('Stop recording');
  await waitForEvent('Recording stopped');
  await pressInPage('Play your recording');
  await waitForEvent('Playing');
  await pressInPage('Send to the Lock');
  await pressInPage('OK');
  await webPage.getByText('Kept on the lock').waitFor();
  await pressInPage('Back');
  await press(/^Voice message/);
  await webPage.getByText('Kept on the lock').waitFor();
  await pressInPage('Play the message');
  await waitForEvent('Playing');

  await pressInPage('Record');
  await waitForEvent('Recording started');
  await runAction(world, 'pressBack', '');
  await waitForEvent('Recording stopped');
  expect(audio(world).isRecording).toBe(false);
});
