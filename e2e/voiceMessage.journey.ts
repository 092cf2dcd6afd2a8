import { runAction } from '@simulator/actions/runAction';
import { audio } from '@simulator/phone/Audio';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const press = (name: string | RegExp) => journey.page.getByRole('button', { name }).last().click();

/** From the home to the page for what the lock says to 小美. */
async function openVoiceMessage() {
  seedSampleWorld(journey.world);
  await startSignedIn(journey);
  await press('Front door, Online, New version');
  await press(/^Users/);
  await press('小美');
  await press(/^Voice message/);
  return journey.page.frameLocator('iframe');
}

test('a voice message is recorded, heard, sent and kept, and the microphone goes with the page', async () => {
  const { world } = journey;
  const view = await openVoiceMessage();
  const tap = (name: string) => view.getByRole('button', { name, exact: true }).click();
  const happens = (what: string) =>
    world.events.next('world', ({ title }) => title.startsWith(`The phone ${what}`));

  await tap('Record');
  await happens('listens');
  await tap('Stop recording');
  await happens('no longer listens');
  await tap('Play your recording');
  await happens('plays');
  await tap('Send to the Lock');
  await tap('OK');
  await view.getByText('Kept on the lock').waitFor();
  await tap('Back');
  await press(/^Voice message/);
  await view.getByText('Kept on the lock').waitFor();
  await tap('Play the message');
  await happens('plays');

  await tap('Record');
  await happens('listens');
  await runAction(world, 'pressBack', '');
  await happens('no longer listens');
  expect(audio(world).isRecording).toBe(false);
});
