import { formats } from '@orsel/foundation/constants/formats';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { createRelease, type Release, releases } from '@simulator/cloud/firmwareReleases';
import { packFirmware, type Version } from '@simulator/devices/sanitizer/firmwarePackage';
import { simulatedWorld } from '@simulator/testing';
import { unzipSync, zipSync } from 'fflate';
import { BleConstant as ble } from '../BleConstant';
import { requestOverBle, requestReplyOverBle } from '../bluetooth/requestOverBle';
import { sanitizers } from '../SanitizerLocalController';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { getChunkSize, nextChunkIndex, splitIntoChunks } from './chunks';

const simulated = simulatedWorld();
const model = 'R-M3';
const newest = [1, 3, 7] as const;

const publish = (archive: Uint8Array, changes: Partial<Release> = {}) =>
  releases(simulated.world).set(model, { ...createRelease(model, newest, archive), ...changes });

async function atSanitizer() {
  const home = await signInWithSanitizer(simulated.world);
  freezeTime();
  return home;
}

type Home = Awaited<ReturnType<typeof atSanitizer>>;

afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

/** From the question for new firmware to the package on the phone. */
async function prepare({ card, profile }: Home) {
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  const versions = await requestOverBle(ble.CMD_GET_SYSTEM_VERSION, ble.CMD_GET_SYSTEM_VERSION_ACK);
  const { sanitizerUpdateData: update } = await unwrap(
    sanitizers().checkSanitizeNewVersionV3(card, versions.upDataInfo),
  );
  if (!update) {
    throw new Error('There is nothing new');
  }
  const answer = await requestReplyOverBle(
    ble.CMD_GET_UPGRADE_RECORD,
    ble.CMD_GET_UPGRADE_RECORD_ACK,
  );
  const record = answer.upgradeRecord ?? null;
  expect(answer.retCode).toBe(record ? 0 : SanitizerReturnCode.NEEDS_INTERMEDIATE_PACKAGE);
  return { update, record, prepared: sanitizers().getUpgradePkgDescFile(update, record) };
}

/** Gives the progress, and how it ended. */
async function upgrade(home: Home) {
  const { update, prepared } = await prepare(home);
  const percents: number[] = [];
  const onProgress = ({ percent }: { percent: number }) => percents.push(percent);
  const pkgDesc = await unwrap(prepared);
  const { card, profile } = home;
  const [end] = await describeOutcome(
    sanitizers().upgradeOverBle({ card, profile, pkgDesc, onProgress }),
  );
  return {
    to: update.onlineVersion,
    wasHere: update.isDownload,
    first: percents[0],
    last: percents.at(-1),
    end,
  };
}

test('a transfer that breaks off goes on where it was, and the sanitizer has the new firmware', async () => {
  publish(packFirmware(newest, 2500));
  const home = await atSanitizer();
  const { sanitizer } = home;
  // With the tenth piece, after the questions before
  sanitizer.faults = { disconnectsAt: 16 };
  const broken = await fastForward(upgrade(home));
  expect(broken).toMatchObject({ wasHere: false, first: 0, end: 'error' });
  expect(broken.last).toBeGreaterThan(0);

  await fastForward(new Promise((resolve) => setTimeout(resolve, 20_000)));
  const whole = await fastForward(upgrade(home));
  expect(whole).toEqual({
    ...{ to: '1.3.7', wasHere: true },
    ...{ first: broken.last, last: 100, end: 'finish' },
  });
  await fastForward(waitUntil(() => String(sanitizer.firmware) === String(newest)));
  expect(simulated.world.phone.files.within('/app/documents/Sanitizer')).toEqual([]);
});

test.each<[string, Version, size: number, first: number]>([
  ['goes on with a large file', newest, 300_000, 79],
  ['begins anew where the sanitizer has pieces of another version', [1, 3, 6], 2500, 0],
])('after a phone was lost, the next one %s', async (_, version, size, first) => {
  publish(packFirmware(newest, size));
  const home = await atSanitizer();
  const { firmwareReceiver } = home.sanitizer;
  const files = unzipSync(packFirmware(version, size));
  const lost = [formats.FILE_PATH.SANITIZER.DESC_FILE_NAME, 'main.bin'];
  const bytesInPiece = await getChunkSize();
  const sent = lost.flatMap((name, index) =>
    splitIntoChunks(files[name] ?? good, index, bytesInPiece),
  );
  for (const { data } of sent.slice(0, -9)) {
    firmwareReceiver.receive(Buffer.from(data));
  }
  expect(await fastForward(upgrade(home))).toMatchObject({ first, last: 100, end: 'finish' });
  await fastForward(waitUntil(() => String(home.sanitizer.firmware) === String(newest)));
});

test('whoever asks anew for a package that is on its way gets it too', async () => {
  publish(packFirmware(newest, 500));
  const { update, record, prepared } = await fastForward(prepare(await atSanitizer()));
  const again = sanitizers().getUpgradePkgDescFile({ ...update }, record);
  const [first, second] = await fastForward(Promise.all([unwrap(prepared), unwrap(again)]));
  expect(second).toBe(first);
});

test('an old sanitizer gets the intermediate package first', async () => {
  publish(packFirmware(newest, 500, true));
  const home = await atSanitizer();
  home.sanitizer.firmwareReceiver.needsIntermediate = true;
  expect(await fastForward(upgrade(home))).toMatchObject({ last: 100, end: 'finish' });
  await fastForward(waitUntil(() => String(home.sanitizer.firmware) === String(newest)));
});

const good = packFirmware(newest, 500);
const link = [new Uint8Array(), { os: 3, attrs: 0xa1ff0000 }] as const;
test.each<[string, Uint8Array, Partial<Release>]>([
  ['is damaged on its way', good, { hash: '00'.repeat(16) }],
  ['leads out of its folder', zipSync({ '../../evil': good, describe_file: good }), {}],
  ['has a link that may lead out', zipSync({ ...unzipSync(good), link: [...link] }), {}],
  ['is none', good.subarray(0, 200), {}],
  ['lacks its description', zipSync({ 'main.bin': good }), {}],
])('an archive that %s never gets to the sanitizer', async (_, archive, changes) => {
  publish(archive, changes);
  const home = await atSanitizer();
  const { prepared } = await fastForward(prepare(home));
  expect(await fastForward(prepared)).toHaveProperty('failure');
  const { files } = simulated.world.phone;
  expect(files.within('/app/documents').filter((path) => path.includes('evil'))).toEqual([]);
});

test('a file is announced and goes out in numbered pieces', () => {
  const [start, middle, last] = splitIntoChunks(new Uint8Array(231).fill(2), 5, 230);
  expect(start).toEqual({ pageType: 0, tag: 5, data: [0, 5, 0, 231, 0, 0, 0, 206, 1, 0, 0] });
  expect([middle?.pageType, middle?.tag, middle?.data.length]).toEqual([1, 0, 233]);
  expect(last).toEqual({ pageType: 2, tag: 1, data: [2, 1, 0, 2] });
  expect(splitIntoChunks(new Uint8Array(230), 0, 230)).toHaveLength(2);
  expect(splitIntoChunks(new Uint8Array(0), 0, 230)).toHaveLength(1);
});

test.each([
  [460, 1000, 230, 3],
  // All is there: four pieces, and the next would be the fifth.
  [500, 500, 230, 4],
  // Left by a phone with smaller pieces: the next whole one would leave a hole.
  [450, 1000, 230, 0],
  [2070, 1000, 230, 0],
])(
  'after %d of %d bytes, in pieces of %d, a file goes on with piece %d',
  (offset, length, size, next) => {
    expect(nextChunkIndex(offset, length, size)).toBe(next);
  },
);
