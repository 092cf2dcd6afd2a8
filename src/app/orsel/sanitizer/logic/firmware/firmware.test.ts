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
import { requestAnyAnswerOverBle, requestOverBle } from '../bluetooth/requestOverBle';
import { sanitizers } from '../SanitizerLocalController';
import { SanitizerReturnCode } from '../SanitizerReturnCode';
import { getChunkSize, nextChunkIndex, splitIntoChunks } from './chunks';

const simulated = simulatedWorld();
const model = 'R-M3';
const newest = [1, 3, 7] as const;

const publish = (archive: Uint8Array, changes: Partial<Release> = {}) =>
  releases(simulated.world).set(model, { ...createRelease(model, newest, archive), ...changes });

async function signIn() {
  const setup = await signInWithSanitizer(simulated.world);
  freezeTime();
  return setup;
}

type Setup = Awaited<ReturnType<typeof signIn>>;

afterEach(() => {
  jest.useRealTimers();
  clearCache();
});

/** Connects to the sanitizer, checks for new firmware and starts the download. */
async function prepare({ card, profile }: Setup) {
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  const versions = await requestOverBle(ble.CMD_GET_SYSTEM_VERSION, ble.CMD_GET_SYSTEM_VERSION_ACK);
  const { sanitizerUpdateData: update } = await unwrap(
    sanitizers().checkSanitizeNewVersionV3(card, versions.upDataInfo),
  );
  if (!update) {
    throw new Error('There is nothing new');
  }
  const answer = await requestAnyAnswerOverBle(
    ble.CMD_GET_UPGRADE_RECORD,
    ble.CMD_GET_UPGRADE_RECORD_ACK,
  );
  // An old sanitizer has no record of the last transfer. It needs an intermediate version first.
  const record = answer.upgradeRecord ?? null;
  expect(answer.retCode).toBe(record ? 0 : SanitizerReturnCode.NEEDS_INTERMEDIATE_PACKAGE);
  return { update, record, pendingPackage: sanitizers().getUpgradePkgDescFile(update, record) };
}

async function upgrade(setup: Setup) {
  const { update, pendingPackage } = await prepare(setup);
  const percents: number[] = [];
  const onProgress = ({ percent }: { percent: number }) => percents.push(percent);
  const pkgDesc = await unwrap(pendingPackage);
  const { card, profile } = setup;
  const [outcome] = await describeOutcome(
    sanitizers().upgradeOverBle({ card, profile, pkgDesc, onProgress }),
  );
  return {
    version: update.onlineVersion,
    wasDownloaded: update.isDownload,
    firstPercent: percents[0],
    lastPercent: percents.at(-1),
    outcome,
  };
}

test('resumes an interrupted transfer and installs the firmware', async () => {
  publish(packFirmware(newest, 2500));
  const setup = await signIn();
  const { sanitizer } = setup;
  // Disconnects in the middle of the transfer.
  sanitizer.faults = { commandsUntilDisconnect: 16 };
  const interrupted = await fastForward(upgrade(setup));
  expect(interrupted).toMatchObject({ wasDownloaded: false, firstPercent: 0, outcome: 'error' });
  expect(interrupted.lastPercent).toBeGreaterThan(0);

  // Without a connection, the sanitizer leaves upgrade mode in the meantime.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 20_000)));
  const resumed = await fastForward(upgrade(setup));
  expect(resumed).toEqual({
    version: '1.3.7',
    wasDownloaded: true,
    firstPercent: interrupted.lastPercent,
    lastPercent: 100,
    outcome: 'finish',
  });
  await fastForward(waitUntil(() => String(sanitizer.firmware) === String(newest)));
  expect(simulated.world.phone.files.listFiles('/app/documents/Sanitizer')).toEqual([]);
});

test.each<[string, Version, size: number, firstPercent: number]>([
  ['resumes in the middle of a large file', newest, 300_000, 79],
  ['starts from the beginning if the sanitizer has chunks of another version', [1, 3, 6], 2500, 0],
])('after an interrupted transfer, another phone %s', async (_, version, size, firstPercent) => {
  publish(packFirmware(newest, size));
  const setup = await signIn();
  const { firmwareReceiver } = setup.sanitizer;
  const files = unzipSync(packFirmware(version, size));
  const sentFiles = [formats.FILE_PATH.SANITIZER.DESC_FILE_NAME, 'main.bin'];
  const chunkSize = await getChunkSize();
  const sent = sentFiles.flatMap((name, index) =>
    // Both files exist, but TypeScript requires a fallback.
    splitIntoChunks(files[name] ?? validArchive, index, chunkSize),
  );
  // The transfer stops nine chunks before the end of `main.bin`, the first of two firmware files.
  for (const { data } of sent.slice(0, -9)) {
    firmwareReceiver.receive(Buffer.from(data));
  }
  expect(await fastForward(upgrade(setup))).toMatchObject({
    firstPercent,
    lastPercent: 100,
    outcome: 'finish',
  });
  await fastForward(waitUntil(() => String(setup.sanitizer.firmware) === String(newest)));
});

test('returns the same package to a second caller during the download', async () => {
  publish(packFirmware(newest, 500));
  const { update, record, pendingPackage } = await fastForward(prepare(await signIn()));
  // Calls with equal arguments share one result, so a copy of `update` works too.
  const secondRequest = sanitizers().getUpgradePkgDescFile({ ...update }, record);
  const [first, second] = await fastForward(
    Promise.all([unwrap(pendingPackage), unwrap(secondRequest)]),
  );
  expect(second).toBe(first);
});

test('installs an intermediate version on an old sanitizer before the newest one', async () => {
  // `true` adds the intermediate version to the package.
  publish(packFirmware(newest, 500, true));
  const setup = await signIn();
  setup.sanitizer.firmwareReceiver.needsIntermediate = true;
  expect(await fastForward(upgrade(setup))).toMatchObject({ lastPercent: 100, outcome: 'finish' });
  await fastForward(waitUntil(() => String(setup.sanitizer.firmware) === String(newest)));
});

const validArchive = packFirmware(newest, 500);
const symbolicLink = [new Uint8Array(), { os: 3, attrs: 0xa1ff0000 }] as const;
test.each<[string, Uint8Array, Partial<Release>]>([
  ['was damaged during the download', validArchive, { hash: '00'.repeat(16) }],
  [
    'contains a path outside its folder',
    zipSync({ '../../evil': validArchive, describe_file: validArchive }),
    {},
  ],
  [
    'contains a symbolic link',
    zipSync({ ...unzipSync(validArchive), link: [...symbolicLink] }),
    {},
  ],
  ['is truncated', validArchive.subarray(0, 200), {}],
  ['has no description file', zipSync({ 'main.bin': validArchive }), {}],
])('does not send an archive that %s', async (_, archive, changes) => {
  publish(archive, changes);
  const setup = await signIn();
  const { pendingPackage } = await fastForward(prepare(setup));
  expect(await fastForward(pendingPackage)).toHaveProperty('failure');
  const { files } = simulated.world.phone;
  expect(files.listFiles('/app/documents').filter((path) => path.includes('evil'))).toEqual([]);
});

test('splits a file into a header and numbered data chunks', () => {
  const [start, middle, last] = splitIntoChunks(new Uint8Array(231).fill(2), 5, 230);
  expect(start).toEqual({ pageType: 0, tag: 5, data: [0, 5, 0, 231, 0, 0, 0, 206, 1, 0, 0] });
  expect([middle?.pageType, middle?.tag, middle?.data.length]).toEqual([1, 0, 233]);
  expect(last).toEqual({ pageType: 2, tag: 1, data: [2, 1, 0, 2] });
  expect(splitIntoChunks(new Uint8Array(230), 0, 230)).toHaveLength(2);
  expect(splitIntoChunks(new Uint8Array(0), 0, 230)).toHaveLength(1);
});

test.each([
  [460, 1000, 230, 3],
  // The file is complete: a header (chunk 0) and three data chunks.
  [500, 500, 230, 4],
  // No chunk ends at 450, so another phone has sent smaller chunks.
  [450, 1000, 230, 0],
  // The sanitizer has more bytes than the file contains, so they can't belong to this file.
  [2070, 1000, 230, 0],
])(
  'after %d of %d bytes in chunks of %d, continues with chunk %d',
  (offset, length, size, next) => {
    expect(nextChunkIndex(offset, length, size)).toBe(next);
  },
);
