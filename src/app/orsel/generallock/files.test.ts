import { createHash } from 'node:crypto';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { files, folders } from '@platform/files';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { leaveVoiceMessage } from '@simulator/devices/general/leaveVoiceMessage';
import { objectNameFromUrl, storedObjects, storeObject } from '@simulator/net/uploads';
import { gifPadding } from '@simulator/phone/gifPadding';
import { picture } from '@simulator/sample/urls';
import { simulatedWorld } from '@simulator/testing';
import sharp from 'sharp';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();

afterEach(clearCache);

async function setUp() {
  const robin = createLockOwner(simulated.world);
  const card = await signInAndLoadCard(robin.user, robin.generalLock.deviceId);
  return { ...robin, card, user: { id: 1, userName: 'Robin' } };
}

type TestContext = Awaited<ReturnType<typeof setUp>>;

function damage(stored: Map<string, Uint8Array>) {
  for (const name of stored.keys()) {
    stored.set(name, Buffer.from('another file'));
  }
}

describe('custom themes', () => {
  const size = { width: 4, height: 12 };

  const color = (background: string, height: number) =>
    sharp({ create: { width: size.width, height, channels: 3, background } });

  /** Blue at the top, red at the bottom. */
  async function createPicture() {
    const input = await color('#CC3300', size.height / 2)
      .png()
      .toBuffer();
    const whole = color('#336699', size.height).composite([{ input, gravity: 'south' }]);
    const bytes = await whole.jpeg({ chromaSubsampling: '4:4:4' }).toBuffer();
    const path = `${folders.caches}/picked.jpg`;
    simulated.world.phone.files.write(path, bytes);
    return { path, ...size, data: bytes.toString('base64') };
  }

  const createCustomTheme = async ({ card }: TestContext) => {
    const image = await createPicture();
    return describeOutcome(generalLocks().createTheme(image, 'Mine', card, size));
  };

  const getNewestTheme = async ({ card, user }: TestContext) => {
    const { themeInfo } = await unwrap(generalLocks().getCustomThemeInfoAndUserDetail(card, user));
    const theme = themeInfo.themelist.at(-1);
    if (!theme) {
      throw new Error('There are no themes');
    }
    return theme;
  };

  test('are sent to the lock in strips, and downloaded as the original picture', async () => {
    const context = await setUp();
    expect(await createCustomTheme(context)).toMatchObject(['finish', { themeName: 'Mine' }]);
    const theme = await getNewestTheme(context);
    const { data } = await createPicture();
    // Two views load the same theme at the same time.
    const download = () => unwrap(generalLocks().downloadTheme(theme, context.card));
    const [{ filePath }, second] = await Promise.all([download(), download()]);
    expect(second.filePath).toBe(filePath);
    const phoneFiles = simulated.world.phone.files;
    // A second file, so that two files are decrypted at the same time.
    phoneFiles.write(`${filePath}2`, phoneFiles.read(filePath));
    const decrypt = (path: string) => unwrap(generalLocks().decryptTheme(path, context.card));
    const [plain] = await Promise.all([decrypt(filePath), decrypt(`${filePath}2`)]);
    expect(await files.readBase64(plain.filePath)).toBe(data);
    // One request for the lock's certificate to create the theme, and one for both decryptions.
    const calls = simulated.world.events.all('call');
    expect(calls.filter(({ title }) => title === 'GET_LOCK_CERT')).toHaveLength(2);

    await unwrap(generalLocks().setThemeToLock(context.card, context.user, theme.themeId));
    context.generalLock.synchronise();
    // The pictures that the lock shows to the user, from top to bottom.
    const strips = context.generalLock.themes.getGreeting(
      context.generalLock.people.requireUser(1),
    );
    const shown = strips.map(async (url) => {
      const strip = storedObjects(simulated.world).get(objectNameFromUrl(new URL(url)));
      const { dominant } = await sharp(strip).stats();
      return dominant.r > dominant.b ? 'red' : 'blue';
    });
    expect(await Promise.all(shown)).toEqual(['blue', 'red']);
  });

  test.each([
    [10_000, 3],
    [20_000, undefined],
  ])(
    'are cut into as many strips as their size requires, or rejected (%i bytes per line: %s strips)',
    async (bytesPerLine, count) => {
      const context = await setUp();
      // The app converts each strip to a GIF. Extra bytes simulate a picture with many details.
      gifPadding(simulated.world).bytesPerLine = bytesPerLine;
      const outcome = await createCustomTheme(context);
      if (count) {
        const strips = expect.objectContaining({ length: count });
        expect((await getNewestTheme(context)).themeDesc).toMatchObject({ ver: 3, strips });
      } else {
        const type = DomainType.GENERAL_LOCK_LOCAL_CREATE_THEME;
        expect(outcome).toEqual(['error', type, errorCodes.ERROR_THEME_SIZE_OVER_LIMIT]);
      }
    },
  );

  test('are created only once if the response is lost', async () => {
    const context = await setUp();
    const { length } = context.generalLock.themes.rows;
    faults(simulated.world).set('GENERAL_LOCK_CREATE_THEME', { cut: true });
    expect(await createCustomTheme(context)).toMatchObject(['finish', { themeName: 'Mine' }]);
    expect(context.generalLock.themes.rows).toHaveLength(length + 1);
  });

  test('leave no file on the phone if the checksum is wrong', async () => {
    const { card } = await setUp();
    const themeDesc = { ver: 3, url: picture('theme-sea'), checksum: '0'.repeat(32) };
    const download = describeOutcome(generalLocks().downloadTheme({ themeDesc }, card));
    expect(await download).toMatchObject(['error', expect.anything(), undefined]);
    const folder = `${folders.caches}/encTheme/${card.deviceId}`;
    expect(simulated.world.phone.files.listFiles(folder)).toEqual([]);
  });
});

test('sets a theme and removes it from the lock again', async () => {
  const context = await setUp();
  const { card, user } = context;
  const set = await unwrap(generalLocks().setThemeToLock(card, user, 3));
  // 1: the lock hasn't received the theme yet.
  expect(set?.userDetail).toMatchObject({ themeSyncedStatus: 1, themeIdSyncing: 3 });
  context.generalLock.synchronise();
  const removed = await unwrap(generalLocks().removeThemeFromLock(card, user, 3));
  // The removal is still pending, but `themeSyncedStatus` is only about themes that are being set.
  expect(removed?.userDetail).toMatchObject({ themeSyncedStatus: 0, themeId: 3 });
  // The theme is only removed from the lock, so it stays in the library.
  expect(removed?.themeInfo.themelist.map(({ themeId }) => themeId)).toEqual([1, 2, 3, 4, 5]);
  context.generalLock.synchronise();
  // Theme 1 is the default.
  expect(
    context.generalLock.themes.getChoice(context.generalLock.people.requireUser(1)).themeId,
  ).toBe(1);
});

describe('voice messages', () => {
  const recording = Buffer.from('Dinner is in the fridge');
  const path = () => `${folders.documents}/audio/1.aac`;

  async function leaveMessage({ generalLock, account, card }: TestContext) {
    simulated.world.phone.files.write(path(), recording);
    const uploadedFile = await unwrap(generalLocks().uploadVoiceMsgFile({ path: path() }, card));
    leaveVoiceMessage(generalLock, account, generalLock.people.requireUser(2), {
      ...uploadedFile,
      duration: 3,
    });
  }

  const play = ({ card }: TestContext) => unwrap(generalLocks().playEncVoiceMsgFile(2, card));

  test('are played unchanged, even if a cached copy is damaged', async () => {
    const context = await setUp();
    const phoneFiles = simulated.world.phone.files;
    await leaveMessage(context);
    expect(phoneFiles.listFiles(`${folders.caches}/voiceFileTemp`)).toEqual([]);
    const played = await play(context);
    expect(played).toMatchObject({ duration: 3 });
    expect(phoneFiles.read(played.path)).toEqual(recording);
    for (const copy of phoneFiles.listFiles(folders.caches)) {
      phoneFiles.write(copy, Buffer.from('?'));
    }
    expect(phoneFiles.read((await play(context)).path)).toEqual(recording);

    // The file in the cloud is damaged as well. "密文" is the encrypted file.
    damage(storedObjects(simulated.world));
    for (const copy of phoneFiles.listFiles(folders.caches)) {
      phoneFiles.remove(copy);
    }
    await expect(play(context)).rejects.toMatchObject({ displayMessage: '密文 MD5 校验不通过' });
  });

  test('from before a reset of the lock are not played', async () => {
    const context = await setUp();
    // Encrypted with another key, so the checksum of the recording ("明文") is wrong.
    const file = Buffer.alloc(32);
    const message = {
      url: storeObject(simulated.world, 'voices', 'old.mp3', file),
      encChecksum: createHash('md5').update(file).digest('hex'),
      plainChecksum: '0'.repeat(32),
    };
    leaveVoiceMessage(
      context.generalLock,
      context.account,
      context.generalLock.people.requireUser(2),
      message,
    );
    await expect(play(context)).rejects.toMatchObject({ displayMessage: '明文 MD5 校验不通过' });
  });

  test('can only be uploaded from the folder of recordings', async () => {
    const { card } = await setUp();
    for (const other of ['/app/private/keys', `${folders.documents}/audio/../1.db`]) {
      simulated.world.phone.files.write(other, recording);
      const upload = describeOutcome(generalLocks().uploadVoiceMsgFile({ path: other }, card));
      expect((await upload)[0]).toBe('error');
    }
  });
});

test('uploads the picture of a call unless the lock has uploaded one, and deletes it from the phone', async () => {
  const { generalLock } = await setUp();
  const { imageUrl } = visits(simulated.world).ring(generalLock.lock.serial, 'video');
  const path = `${folders.caches}/call.jpg`;
  simulated.world.phone.files.write(path, Buffer.from('picture'));
  const send = (url?: string) => unwrap(generalLocks().uploadVideoSnapshot(path, url));
  expect([await send(), await send(imageUrl)]).toEqual([false, true]);
  const uploads = storedObjects(simulated.world);
  await waitUntil(() => uploads.size > 0);
  expect([...uploads.values()]).toEqual([Buffer.from('picture')]);
  const { files: phoneFiles } = simulated.world.phone;
  await waitUntil(() => !phoneFiles.exists(path));

  // The URL may reject HEAD requests, so the app has to check with GET whether the lock has uploaded a
  // picture.
  const { fetch } = globalThis;
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (url, options) =>
      options?.method === 'HEAD' ? new Response('', { status: 403 }) : fetch(url, options),
    );
  phoneFiles.write(path, Buffer.from('another'));
  await send(imageUrl);
  await waitUntil(() => !phoneFiles.exists(path));
  expect([...uploads.values()]).toEqual([Buffer.from('picture')]);
});
