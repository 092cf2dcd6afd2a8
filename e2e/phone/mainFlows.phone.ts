import { webPages } from '@orsel/foundation/constants/webPages';
import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import type { Lock } from '@simulator/devices/lock/Lock';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { recordings } from './bare/parts/audio';
import { playedVideos } from './bare/parts/videos';
import { setUpPhones } from './support/setUpPhones';
import { signIn } from './support/signIn';

const { H5_MESSAGE_CMD: cmd } = webPages;
const startPhone = setUpPhones();

test.each(['android', 'ios'] as const)('runs the main flows on %s', async (os) => {
  const phone = startPhone(os);
  const { world } = phone;
  await signIn(phone);

  await phone.press(/^Holiday home/);
  await phone.waitForText('Locked');
  await phone.press('蓝牙开锁');
  await phone.waitForText('Unlock successful');
  await phone.waitUntilGone('Unlock successful');
  await phone.goBack();

  const frontDoor = allLocks(world).find((lock) => lockLabel(lock).startsWith('Front door'));
  const generalLock = getGeneralLock(frontDoor as Lock);
  // The camera is mounted sideways, so the app must rotate its pictures.
  generalLock.status = { ...generalLock.status, configInfo: '{"snapRotation":90}' };
  await phone.press(/^Front door/);
  await phone.press('More');
  await phone.press('ALARM');
  // The first press opens the picture, the second one plays its video.
  await phone.press('Linger Alarm');
  await phone.press('Linger Alarm');
  await phone.waitFor('end of the film', () => playedVideos(world).length === 1);
  await phone.goBack();
  await phone.press('Theft Risk Alarm');
  await phone.press('Save');
  await phone.waitForText('Saved to album');
  // The simulated phone reports a saved picture as a `share` event. Edited pictures are in this folder.
  expect(world.events.all('share')).toMatchObject([
    { text: expect.stringContaining('/ImageManipulator/') },
  ]);
  await phone.goBack();
  await phone.waitForText('ALARM');
  await phone.goBack();

  await phone.press(/^Users/);
  await phone.press('小美');
  await phone.press(/^Voice message/);
  const page = await phone.waitForWebPage();
  await page.requestAnswer(cmd.H5_TO_MINI_APP_START_RECORD_USER_VOICE_MSG);
  await phone.advanceTime(3000);
  const path = await page.requestAnswer(cmd.H5_TO_MINI_APP_STOP_RECORD_USER_VOICE_MSG);
  await page.requestAnswer(cmd.H5_TO_MINI_APP_PLAY_RECORD_USER_VOICE_MSG, { path, duration: 3000 });
  const sent = await page.requestAnswer(cmd.H5_TO_MINI_APP_UPLOAD_RECORD_USER_VOICE_MSG, { path });
  // The phone records AAC. The service that receives the upload converts it to MP3.
  expect(sent).toMatchObject({ fileType: 'mp3' });
  expect(recordings(world)).toEqual([expect.stringMatching(/^aac.*, \.aac$/)]);
  page.postMessage({ cmd: cmd.H5_TO_MINI_APP_EXIT_APP });
  await phone.waitForText(/^Voice message/);
  await phone.goBack();
  await phone.waitForText('小美');
  await phone.goBack();
  await phone.waitForText(/^Users/);
  await phone.goBack();

  await phone.press(/^Living-room air/);
  await phone.waitForText('Connected');
  const { current } = sanitizerRegistry(world);
  const mode = current?.mode;
  await phone.press('Disinfection');
  await phone.waitFor('other mode', () => current?.mode !== mode);
  await phone.goBack();

  const simulate = (name: string, fields: object) => runAction(world, name, JSON.stringify(fields));
  await simulate('standAtLock', { lock: frontDoor?.serial });
  await simulate('ring', { ringType: 'video' });
  const ring = await phone.waitFor('ring', () =>
    world.events.all('push').findLast(({ notice }) => notice !== undefined),
  );
  await simulate('tapNotification', { notice: ring.notice });
  await phone.press('接听');
  await phone.waitForText('00:01');
  const waitForEvent = (title: string) =>
    phone.waitFor(title, () => world.events.all('world').some((event) => event.title === title));
  await waitForEvent('The microphone is on');
  // The app requests a token to upload a picture of the visitor.
  await phone.waitFor('picture', () =>
    world.events.all('call').some(({ title }) => title.startsWith('GENERAL_LOCK_GET_DEVICE_SNAP')),
  );
  await phone.press('挂断');
  await waitForEvent('The phone has left the video call');

  await phone.press('Me');
  await phone.press(/^Personal Information/);
  await phone.press(/^Profile Photo/);
  await phone.press('Select from Album');
  await phone.waitForText('The profile photo was modified successfully');
  await phone.goBack();
  await phone.waitForText(/^Profile Photo/);
  await phone.goBack();
  await phone.press('Sign Out');
  await phone.press('OK');
  await phone.waitForText('Login');
  // Signing out deletes all files except the databases.
  await phone.waitFor('end of all files but the database', () =>
    world.phone.files.listFiles('/app').every((path) => path.startsWith('/app/documents/realm/')),
  );
});
