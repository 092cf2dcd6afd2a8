import { webPages } from '@orsel/foundation/constants/webPages';
import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { runAction } from '@simulator/actions/runAction';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import type { Lock } from '@simulator/devices/lock/Lock';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { recordings } from './bare/parts/audio';
import { playedVideos } from './bare/parts/videos';
import { handsets } from './support/handsets';
import { signIn } from './support/signIn';

const { H5_MESSAGE_CMD: cmd } = webPages;
const startPhone = handsets();

test.each(['android', 'ios'] as const)('runs the main flows on %s', async (os) => {
  const phone = startPhone(os);
  const { world } = phone;
  await signIn(phone);

  await phone.press(/^Holiday home/);
  await phone.shows('Locked');
  await phone.press('蓝牙开锁');
  await phone.shows('Unlock successful');
  await phone.waitUntilGone('Unlock successful');
  await phone.back();

  const frontDoor = allLocks(world).find((lock) => lockLabel(lock).startsWith('Front door'));
  const generalLock = getGeneralLock(frontDoor as Lock);
  // The camera is mounted sideways, so the app must rotate its pictures.
  generalLock.status = { ...generalLock.status, configInfo: '{"snapRotation":90}' };
  await phone.press(/^Front door/);
  await phone.press('More');
  await phone.press('ALARM');
  await phone.press('Linger Alarm');
  await phone.press('Linger Alarm');
  await phone.until('end of the film', () => playedVideos(world).length === 1);
  await phone.back();
  await phone.press('Theft Risk Alarm');
  await phone.press('Save');
  await phone.shows('Saved to album');
  expect(world.events.all('share')).toHaveLength(1);
  await phone.back();
  await phone.shows('ALARM');
  await phone.back();

  await phone.press(/^Users/);
  await phone.press('小美');
  await phone.press(/^Voice message/);
  const page = await phone.webPage();
  await page.ask(cmd.H5_TO_MINI_APP_START_RECORD_USER_VOICE_MSG);
  await phone.advanceTime(3000);
  const path = await page.ask(cmd.H5_TO_MINI_APP_STOP_RECORD_USER_VOICE_MSG);
  await page.ask(cmd.H5_TO_MINI_APP_PLAY_RECORD_USER_VOICE_MSG, { path, duration: 3000 });
  const sent = await page.ask(cmd.H5_TO_MINI_APP_UPLOAD_RECORD_USER_VOICE_MSG, { path });
  expect(sent).toMatchObject({ fileType: 'mp3' });
  expect(recordings(world)).toEqual([expect.stringMatching(/^aac.*, \.aac$/)]);
  page.say({ cmd: cmd.H5_TO_MINI_APP_EXIT_APP });
  await phone.shows(/^Voice message/);
  await phone.back();
  await phone.shows('小美');
  await phone.back();
  await phone.shows(/^Users/);
  await phone.back();

  await phone.press(/^Living-room air/);
  await phone.shows('Connected');
  const { current } = sanitizerRegistry(world);
  const mode = current?.mode;
  await phone.press('Disinfection');
  await phone.until('other mode', () => current?.mode !== mode);
  await phone.back();

  const simulate = (name: string, fields: object) => runAction(world, name, JSON.stringify(fields));
  await simulate('standAtLock', { lock: frontDoor?.serial });
  await simulate('ring', { way: 'video' });
  const ring = await phone.until('ring', () =>
    world.events.all('push').findLast(({ notice }) => notice !== undefined),
  );
  await simulate('tapNotification', { notice: ring.notice });
  await phone.press('接听');
  await phone.shows('00:01');
  const waitForEvent = (title: string) =>
    phone.until(title, () => world.events.all('world').some((event) => event.title === title));
  await waitForEvent('The door hears the phone');
  await phone.until('picture', () =>
    world.events.all('call').some(({ title }) => title.startsWith('GENERAL_LOCK_GET_DEVICE_SNAP')),
  );
  await phone.press('挂断');
  await waitForEvent('The phone has left the video call');

  await phone.press('Me');
  await phone.press(/^Personal Information/);
  await phone.press(/^Profile Photo/);
  await phone.press('Select from Album');
  await phone.shows('The profile photo was modified successfully');
  await phone.back();
  await phone.shows(/^Profile Photo/);
  await phone.back();
  await phone.press('Sign Out');
  await phone.press('OK');
  await phone.shows('Login');
  await phone.until('end of all files but the database', () =>
    world.phone.files.within('/app').every((path) => path.startsWith('/app/documents/realm/')),
  );
});
