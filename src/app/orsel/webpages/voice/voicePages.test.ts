import { webPages } from '@orsel/foundation/constants/webPages';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openWebPage } from '@orsel/testing/openWebPage';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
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

let clockOffsetMs = 0;
const realNow = Date.now;
beforeEach(() => {
  clockOffsetMs = 0;
  jest.spyOn(Date, 'now').mockImplementation(() => realNow() + clockOffsetMs);
});
afterEach(clearCache);

async function open(type: number) {
  const { generalLock, user, account } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const userInfo = { id: 2, userName: '小美' };
  return { generalLock, account, ...openWebPage(createPageStore({ type, lockInfo, userInfo })) };
}

const recordPermission = 'android.permission.RECORD_AUDIO';
const recordingPath = expect.stringMatching(`^${folders.documents}/audio/\\d+\\.aac$`);

// Commands of the voice message page: 20 starts and 21 stops a recording, 22 plays and 23 uploads it, 24 plays an
// uploaded one, 25 stops playback. The butler page uses 4098 to 4103 in the same order.

test('records, plays and uploads a voice message', async () => {
  const { requestAnswer, sendCommand, answers, generalLock, account, unmount, toast } =
    await open(USER_VOICE_MSG);
  const { phone } = simulated.world;
  expect(await requestAnswer(21)).toEqual({
    cmd: 21,
    retCode: -1,
    data: "Can't stop, not recording!",
  });
  phone.refusedPermissions.add(recordPermission);
  const missingPermissionText = strings('permissionMessage.noMicrophone');
  expect(await requestAnswer(20)).toEqual({ cmd: 20, retCode: 9004, data: missingPermissionText });
  expect(toast()).toBe(missingPermissionText);
  phone.refusedPermissions.clear();

  const { data: path } = (await requestAnswer(20)) ?? {};
  expect(path).toEqual(recordingPath);
  const previousCount = answers.length;
  sendCommand(20);
  sendCommand(21);
  clockOffsetMs += 1000;
  expect(await requestAnswer(21)).toEqual({ cmd: 21, retCode: 0, data: path });
  // A second start and an immediate stop get no answer.
  expect(answers).toHaveLength(previousCount + 1);

  expect(await requestAnswer(22, { path, duration: 5000 })).toMatchObject({
    retCode: 0,
    data: 5000,
  });
  expect(await requestAnswer(22, { path })).toMatchObject({
    retCode: -1,
    data: 'now playing record.',
  });
  sendCommand(25);
  await waitUntil(() => answers.some(({ cmd }) => cmd === 25));
  const { data: file } = (await requestAnswer(23, { path })) ?? {};
  leaveVoiceMessage(generalLock, account, generalLock.people.requireUser(2), {
    ...Object(file),
    duration: 1,
  });
  expect(await requestAnswer(24, { userId: 2 })).toEqual({ cmd: 24, retCode: 0, data: 1 });
  unmount();
});

test.each([USER_VOICE_MSG, AI_BUTLER])(
  'refuses to play or upload a database of the app (page type %i)',
  async (type) => {
    const { requestAnswer, unmount } = await open(type);
    const isVoice = type === USER_VOICE_MSG;
    const [play, upload] = isVoice ? [22, 23] : [4100, 4101];
    simulated.world.phone.files.write('/app/documents/user.db', createSpeechWav(1000));
    for (const path of ['/app/documents/user.db', `${folders.documents}/audio/../user.db`]) {
      expect(await requestAnswer(play, { path })).not.toMatchObject({ retCode: 0 });
      expect(await requestAnswer(upload, { path })).not.toMatchObject({ retCode: 0 });
    }
    unmount();
  },
);

test.each([
  // Time of leaving, page type, command to start recording, answers before leaving
  ['at once', USER_VOICE_MSG, 20, 0],
  ['at once', AI_BUTLER, 4098, 0],
  ['while recording', USER_VOICE_MSG, 20, 1],
  ['while recording', AI_BUTLER, 4098, 1],
])(
  'turns the microphone off when the user leaves %s (page type %i)',
  async (_, type, startCommand, answerCount) => {
    const { sendCommand, answers, unmount } = await open(type);
    sendCommand(startCommand);
    await waitUntil(() => answers.length >= answerCount);
    unmount();
    const { world } = simulated;
    if (answerCount) {
      await world.events.next('world', ({ title }) => title === 'Recording stopped');
    }
    // These requests to the phone take longer than starting a recording, so a start in progress is over now.
    for (const folder of Object.values(folders)) {
      await files.exists(folder);
    }
    expect(audio(world).isRecording).toBe(false);
  },
);

test.each([true, false])(
  'stops recording when the page is hidden, but keeps the recording (hidden by leaving the app: %s)',
  async (inBackground) => {
    const { requestAnswer, screen, unmount } = await open(USER_VOICE_MSG);
    const { data: path } = (await requestAnswer(20)) ?? {};
    const { world } = simulated;
    if (inBackground) {
      world.phone.appState = 'background';
    } else {
      runInAction(() => {
        screen.store.isFocused = false;
      });
    }
    await waitUntil(() => !audio(world).isRecording);
    clockOffsetMs += 60_000;
    expect(await requestAnswer(21)).toEqual({ cmd: 21, retCode: 0, data: path });
    unmount();
  },
);

test("doesn't record if the user releases the button during the iOS permission prompt", async () => {
  const { phone } = simulated.world;
  phone.properties = { ...phone.properties, os: 'ios' };
  await simulated.restartApp();
  const { sendCommand, answers, unmount } = await open(USER_VOICE_MSG);
  let allow = (_: boolean) => {};
  jest.spyOn(microphone, 'requestPermission').mockReturnValue(
    new Promise((resolve) => {
      allow = resolve;
    }),
  );
  sendCommand(20);
  sendCommand(21);
  clockOffsetMs += 5000;
  allow(true);
  await waitUntil(() => answers.length > 0);
  expect(answers).toEqual([expect.objectContaining({ cmd: 20, retCode: -1 })]);
  unmount();
});

test('sends the butler page its request IDs, and plays recordings from the cloud', async () => {
  const { requestAnswer, sendCommand, answers, unmount } = await open(AI_BUTLER);
  const failure = (data: string) => ({ retCode: -1, data });
  expect(await requestAnswer(4099, undefined, 'a')).toMatchObject({
    requestId: 'a',
    ...failure('Not recording'),
  });
  expect(await requestAnswer(4100, {}, 'b')).toMatchObject({
    requestId: 'b',
    ...failure('No file path'),
  });
  const encryptedFile = { encrypted: true, src: 'https://any.test/a.mp3' };
  expect(await requestAnswer(4100, encryptedFile)).toMatchObject(failure('Missing decrypt params'));

  const { data: path } = (await requestAnswer(4098)) ?? {};
  clockOffsetMs += 1200;
  expect(await requestAnswer(4099, undefined, 'c')).toMatchObject({
    requestId: 'c',
    retCode: 0,
    data: path,
  });
  // The page sent no duration, so the app reads it from the file and rounds it up to whole seconds.
  expect(await requestAnswer(4100, { path })).toMatchObject({ retCode: 0, data: 2 });
  // Without a request ID, there is no answer.
  sendCommand(4103);
  expect(await requestAnswer(4103, undefined, 'd')).toMatchObject({
    requestId: 'd',
    retCode: 0,
    data: 'ok',
  });

  sendCommand(4101, { path }, 'first');
  expect(await requestAnswer(4101, { path }, 'second')).toMatchObject({
    requestId: 'second',
    ...failure('Upload already in progress'),
  });
  await waitUntil(() => answers.some((answer) => Object(answer).requestId === 'first'));
  const file = Object(answers.at(-1)?.data);
  const uploadedFile = { ...file, src: file.url, encrypted: true, duration: 3 };
  expect(await requestAnswer(4100, uploadedFile)).toMatchObject({ retCode: 0, data: 3 });
  unmount();
});
