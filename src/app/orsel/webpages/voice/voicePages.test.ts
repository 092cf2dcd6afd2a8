import { webPages } from '@orsel/foundation/constants/webPages';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openWebPage } from '@orsel/testing/openWebPage';
import { waitUntil } from '@orsel/testing/waitUntil';
import { microphone } from '@platform/audio';
import { files, folders } from '@platform/files';
import { leaveVoiceMessage } from '@simulator/devices/general/leaveVoiceMessage';
import { audio } from '@simulator/phone/Audio';
import { createSpeechWav } from '@simulator/phone/speechWav';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { createPageStore } from '../pageStores';

const simulated = simulatedWorld();
const { USER_VOICE_MSG, AI_BUTLER } = webPages.WEB_VIEW_TYPE;

let ahead = 0;
const now = Date.now;
beforeEach(() => {
  ahead = 0;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + ahead);
});
afterEach(clearCache);

async function open(type: number) {
  const { generalLock, user, account } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const userInfo = { id: 2, userName: '小美' };
  return { generalLock, account, ...openWebPage(createPageStore({ type, lockInfo, userInfo })) };
}

const leaveToRecord = 'android.permission.RECORD_AUDIO';
const recording = expect.stringMatching(`^${folders.documents}/audio/\\d+\\.aac$`);

test('a message is recorded, heard, and sent for the lock to say', async () => {
  const { ask, say, answers, generalLock, account, close, toast } = await open(USER_VOICE_MSG);
  const { phone } = simulated.world;
  expect(await ask(21)).toEqual({ cmd: 21, retCode: -1, data: "Can't stop, not recording!" });
  phone.refusedPermissions.add(leaveToRecord);
  const refused = strings('permissionMessage.noMicrophone');
  expect(await ask(20)).toEqual({ cmd: 20, retCode: 9004, data: refused });
  expect(toast()).toBe(refused);
  phone.refusedPermissions.clear();

  const { data: path } = (await ask(20)) ?? {};
  expect(path).toEqual(recording);
  const before = answers.length;
  say(20);
  say(21);
  ahead += 1000;
  expect(await ask(21)).toEqual({ cmd: 21, retCode: 0, data: path });
  // Neither a second start nor a stop at once has an answer.
  expect(answers).toHaveLength(before + 1);

  expect(await ask(22, { path, duration: 5000 })).toMatchObject({ retCode: 0, data: 5000 });
  expect(await ask(22, { path })).toMatchObject({ retCode: -1, data: 'now playing record.' });
  say(25);
  await waitUntil(() => answers.some(({ cmd }) => cmd === 25));
  const { data: file } = (await ask(23, { path })) ?? {};
  leaveVoiceMessage(generalLock, account, generalLock.people.requireUser(2), {
    ...Object(file),
    duration: 1,
  });
  expect(await ask(24, { userId: 2 })).toEqual({ cmd: 24, retCode: 0, data: 1 });
  close();
});

test.each([USER_VOICE_MSG, AI_BUTLER])('page %i gets at no other file', async (type) => {
  const { ask, close } = await open(type);
  const isVoice = type === USER_VOICE_MSG;
  const [play, upload] = isVoice ? [22, 23] : [4100, 4101];
  simulated.world.phone.files.write('/app/documents/user.db', createSpeechWav(1000));
  for (const path of ['/app/documents/user.db', `${folders.documents}/audio/../user.db`]) {
    expect(await ask(play, { path })).not.toMatchObject({ retCode: 0 });
    expect(await ask(upload, { path })).not.toMatchObject({ retCode: 0 });
  }
  close();
});

test.each([
  ['at once', USER_VOICE_MSG, 20, 0],
  ['at once', AI_BUTLER, 4098, 0],
  ['while it speaks', USER_VOICE_MSG, 20, 1],
  ['while it speaks', AI_BUTLER, 4098, 1],
])('who leaves %s is not heard any more by page %i', async (_, type, start, answersFirst) => {
  const { say, answers, close } = await open(type);
  say(start);
  await waitUntil(() => answers.length >= answersFirst);
  close();
  const { world } = simulated;
  if (answersFirst) {
    await world.events.next('world', ({ title }) => title === 'The phone no longer listens');
  }
  // As many questions to the phone as a start has: it is over by then.
  for (const folder of Object.values(folders)) {
    await files.exists(folder);
  }
  expect(audio(world).isRecording).toBe(false);
});

test.each([true, false])(
  'nobody is recorded unawares, and the page gets what was said until then (another app: %s)',
  async (isOtherApp) => {
    const { ask, screen, close } = await open(USER_VOICE_MSG);
    const { data: path } = (await ask(20)) ?? {};
    const { world } = simulated;
    if (isOtherApp) {
      world.phone.appState = 'background';
    } else {
      runInAction(() => {
        screen.store.isFocused = false;
      });
    }
    await waitUntil(() => !audio(world).isRecording);
    ahead += 60_000;
    expect(await ask(21)).toEqual({ cmd: 21, retCode: 0, data: path });
    close();
  },
);

test('an iPhone records nobody who has let go while it asked for the microphone', async () => {
  const { phone } = simulated.world;
  phone.facts = { ...phone.facts, os: 'ios' };
  await simulated.restartApp();
  const { say, answers, close } = await open(USER_VOICE_MSG);
  let allow = (_: boolean) => {};
  jest.spyOn(microphone, 'requestPermission').mockReturnValue(
    new Promise((resolve) => {
      allow = resolve;
    }),
  );
  say(20);
  say(21);
  ahead += 5000;
  allow(true);
  await waitUntil(() => answers.length > 0);
  expect(answers).toEqual([expect.objectContaining({ cmd: 20, retCode: -1 })]);
  close();
});

test('the butler answers each request by its id, and plays what the cloud keeps', async () => {
  const { ask, say, answers, close } = await open(AI_BUTLER);
  const fails = (data: string) => ({ retCode: -1, data });
  expect(await ask(4099, undefined, 'a')).toMatchObject({
    requestId: 'a',
    ...fails('Not recording'),
  });
  expect(await ask(4100, {}, 'b')).toMatchObject({ requestId: 'b', ...fails('No file path') });
  const sealed = { encrypted: true, src: 'https://any.test/a.mp3' };
  expect(await ask(4100, sealed)).toMatchObject(fails('Missing decrypt params'));

  const { data: path } = (await ask(4098)) ?? {};
  ahead += 1200;
  expect(await ask(4099, undefined, 'c')).toMatchObject({ requestId: 'c', retCode: 0, data: path });
  // Without a length from the page that of the sound holds, in whole seconds.
  expect(await ask(4100, { path })).toMatchObject({ retCode: 0, data: 2 });
  say(4103);
  expect(await ask(4103, undefined, 'd')).toMatchObject({ requestId: 'd', retCode: 0, data: 'ok' });

  say(4101, { path }, 'first');
  expect(await ask(4101, { path }, 'second')).toMatchObject({
    requestId: 'second',
    ...fails('Upload already in progress'),
  });
  await waitUntil(() => answers.some((answer) => Object(answer).requestId === 'first'));
  const file = Object(answers.at(-1)?.data);
  const kept = { ...file, src: file.url, encrypted: true, duration: 3 };
  expect(await ask(4100, kept)).toMatchObject({ retCode: 0, data: 3 });
  close();
});
