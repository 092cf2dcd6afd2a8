import { createHash } from 'node:crypto';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { files, folders } from '@platform/files';
import { faults } from '@simulator/cloud/Faults';
import { visits } from '@simulator/cloud/Visits';
import { leaveVoiceMessage } from '@simulator/devices/general/leaveVoiceMessage';
import { objectNameFromUrl, storedObjects, storeObject } from '@simulator/net/uploads';
import { gifs } from '@simulator/phone/gifs';
import { picture } from '@simulator/sample/urls';
import { simulatedWorld } from '@simulator/testing';
import sharp from 'sharp';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();

afterEach(clearCache);

async function atHome() {
  const robin = createLockOwner(simulated.world);
  const card = await cardFor(robin.user, robin.generalLock.deviceId);
  return { ...robin, card, user: { id: 1, userName: 'Robin' } };
}

type AtHome = Awaited<ReturnType<typeof atHome>>;

/** Damages what the app has uploaded, or what it keeps. */
function damage(stored: Map<string, Uint8Array>) {
  for (const name of stored.keys()) {
    stored.set(name, Buffer.from('another file'));
  }
}

describe('a theme of the user', () => {
  const size = { width: 4, height: 12 };

  const colour = (background: string, height: number) =>
    sharp({ create: { width: size.width, height, channels: 3, background } });

  /** Blue above, and red below. */
  async function picked() {
    const input = await colour('#CC3300', size.height / 2)
      .png()
      .toBuffer();
    const whole = colour('#336699', size.height).composite([{ input, gravity: 'south' }]);
    const bytes = await whole.jpeg({ chromaSubsampling: '4:4:4' }).toBuffer();
    const path = `${folders.caches}/picked.jpg`;
    simulated.world.phone.files.write(path, bytes);
    return { path, ...size, data: bytes.toString('base64') };
  }

  const create = async ({ card }: AtHome) => {
    const image = await picked();
    return describeOutcome(generalLocks().createTheme(image, 'Mine', card, size));
  };

  const newest = async ({ card, user }: AtHome) => {
    const { themeInfo } = await unwrap(generalLocks().getCustomThemeInfoAndUserDetail(card, user));
    const theme = themeInfo.themelist.at(-1);
    if (!theme) {
      throw new Error('There are no themes');
    }
    return theme;
  };

  test('goes to the lock in strips, and comes back as the picture', async () => {
    const home = await atHome();
    expect(await create(home)).toMatchObject(['finish', { themeName: 'Mine' }]);
    const theme = await newest(home);
    const { data } = await picked();
    // Two views of the same theme load it side by side.
    const download = () => unwrap(generalLocks().downloadTheme(theme, home.card));
    const [{ filePath }, second] = await Promise.all([download(), download()]);
    expect(second.filePath).toBe(filePath);
    const phone = simulated.world.phone.files;
    phone.write(`${filePath}2`, phone.read(filePath));
    const decrypt = (path: string) => unwrap(generalLocks().decryptTheme(path, home.card));
    const [plain] = await Promise.all([decrypt(filePath), decrypt(`${filePath}2`)]);
    expect(await files.readBase64(plain.filePath)).toBe(data);
    // For the new theme, and once for all pictures that are wanted together.
    const calls = simulated.world.events.all('call');
    expect(calls.filter(({ title }) => title === 'GET_LOCK_CERT')).toHaveLength(2);

    await unwrap(generalLocks().setThemeToLock(home.card, home.user, theme.themeId));
    home.generalLock.synchronise();
    const strips = home.generalLock.themes.getGreeting(home.generalLock.people.requireUser(1));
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
  ])('with %i bytes a line has %s strips', async (bytesPerLine, count) => {
    const home = await atHome();
    gifs(simulated.world).bytesPerLine = bytesPerLine;
    const outcome = await create(home);
    if (count) {
      const strips = expect.objectContaining({ length: count });
      expect((await newest(home)).themeDesc).toMatchObject({ ver: 3, strips });
    } else {
      const type = DomainType.GENERAL_LOCK_LOCAL_CREATE_THEME;
      expect(outcome).toEqual(['error', type, errorCodes.ERROR_THEME_SIZE_OVER_LIMIT]);
    }
  });

  test('is made once, though the answer to that was lost', async () => {
    const home = await atHome();
    const { length } = home.generalLock.themes.rows;
    faults(simulated.world).set('GENERAL_LOCK_CREATE_THEME', { cut: true });
    expect(await create(home)).toMatchObject(['finish', { themeName: 'Mine' }]);
    expect(home.generalLock.themes.rows).toHaveLength(length + 1);
  });

  test('leaves no file when another one comes', async () => {
    const { card } = await atHome();
    const themeDesc = { ver: 3, url: picture('theme-sea'), checksum: '0'.repeat(32) };
    const download = describeOutcome(generalLocks().downloadTheme({ themeDesc }, card));
    expect(await download).toMatchObject(['error', expect.anything(), undefined]);
    const folder = `${folders.caches}/encTheme/${card.deviceId}`;
    expect(simulated.world.phone.files.within(folder)).toEqual([]);
  });
});

test('a theme is set, and taken from the lock again', async () => {
  const home = await atHome();
  const { card, user } = home;
  const set = await unwrap(generalLocks().setThemeToLock(card, user, 3));
  expect(set?.userDetail).toMatchObject({ themeSyncedStatus: 1, themeIdSyncing: 3 });
  home.generalLock.synchronise();
  const removed = await unwrap(generalLocks().removeThemeFromLock(card, user, 3));
  expect(removed?.userDetail).toMatchObject({ themeSyncedStatus: 0, themeId: 3 });
  // Those on the lock come first, and this one still is.
  expect(removed?.themeInfo.themelist.map(({ themeId }) => themeId)).toEqual([1, 2, 3, 4, 5]);
  home.generalLock.synchronise();
  expect(home.generalLock.themes.getChoice(home.generalLock.people.requireUser(1)).themeId).toBe(1);
});

describe('a voice message', () => {
  const recording = Buffer.from('Dinner is in the fridge');
  const path = () => `${folders.documents}/audio/1.aac`;

  async function leave({ generalLock, account, card }: AtHome) {
    simulated.world.phone.files.write(path(), recording);
    const told = await unwrap(generalLocks().uploadVoiceMsgFile({ path: path() }, card));
    leaveVoiceMessage(generalLock, account, generalLock.people.requireUser(2), {
      ...told,
      duration: 3,
    });
  }

  const play = ({ card }: AtHome) => unwrap(generalLocks().playEncVoiceMsgFile(2, card));

  test('is heard as it was spoken, also when a copy is damaged', async () => {
    const home = await atHome();
    const phone = simulated.world.phone.files;
    await leave(home);
    expect(phone.within(`${folders.caches}/voiceFileTemp`)).toEqual([]);
    const heard = await play(home);
    expect(heard).toMatchObject({ duration: 3 });
    expect(phone.read(heard.path)).toEqual(recording);
    for (const copy of phone.within(folders.caches)) {
      phone.write(copy, Buffer.from('?'));
    }
    expect(phone.read((await play(home)).path)).toEqual(recording);

    damage(storedObjects(simulated.world));
    for (const copy of phone.within(folders.caches)) {
      phone.remove(copy);
    }
    await expect(play(home)).rejects.toMatchObject({ displayMessage: '密文 MD5 校验不通过' });
  });

  test('from before the lock was set up anew is not heard', async () => {
    const home = await atHome();
    const file = Buffer.alloc(32);
    const message = {
      url: storeObject(simulated.world, 'voices', 'old.mp3', file),
      encChecksum: createHash('md5').update(file).digest('hex'),
      plainChecksum: '0'.repeat(32),
    };
    leaveVoiceMessage(
      home.generalLock,
      home.account,
      home.generalLock.people.requireUser(2),
      message,
    );
    await expect(play(home)).rejects.toMatchObject({ displayMessage: '明文 MD5 校验不通过' });
  });

  test('is no other file of the app', async () => {
    const { card } = await atHome();
    for (const other of ['/app/private/keys', `${folders.documents}/audio/../1.db`]) {
      simulated.world.phone.files.write(other, recording);
      const upload = describeOutcome(generalLocks().uploadVoiceMsgFile({ path: other }, card));
      expect((await upload)[0]).toBe('error');
    }
  });
});

test('the picture of a call goes where the lock has left none, and leaves the phone', async () => {
  const { generalLock } = await atHome();
  const { imageUrl } = visits(simulated.world).ring(generalLock.lock.serial, 'video');
  const path = `${folders.caches}/call.jpg`;
  simulated.world.phone.files.write(path, Buffer.from('picture'));
  const send = (place?: string) => unwrap(generalLocks().uploadVideoSnapshot(path, place));
  expect([await send(), await send(imageUrl)]).toEqual([false, true]);
  // Nobody is told when it is there.
  const uploads = storedObjects(simulated.world);
  await waitUntil(() => uploads.size > 0);
  expect([...uploads.values()]).toEqual([Buffer.from('picture')]);
  const { files: phone } = simulated.world.phone;
  await waitUntil(() => !phone.exists(path));

  // It never takes the place of the lock's own one, whose address is good for GET alone.
  const { fetch } = globalThis;
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (url, options) =>
      options?.method === 'HEAD' ? new Response('', { status: 403 }) : fetch(url, options),
    );
  phone.write(path, Buffer.from('another'));
  await send(imageUrl);
  await waitUntil(() => !phone.exists(path));
  expect([...uploads.values()]).toEqual([Buffer.from('picture')]);
});
