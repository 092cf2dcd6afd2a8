import { clearCache } from '@orsel/foundation/session/clearCache';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { picture, video } from '@simulator/sample/urls';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { HttpVideoImageStore } from './HttpVideoImageStore';

const simulated = simulatedWorld();

afterEach(clearCache);

test('replaces a missing picture with the first frame of the video, and uploads that frame', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  await signInAndLoadCard(user, generalLock.deviceId);
  // 0: a visitor has rung.
  generalLock.addCapture({ type: 0, videoUrl: video('door-visitor') });
  const [{ id, ctime = 0 } = { id: 0 }] = generalLock.captureRecords;

  const store = new HttpVideoImageStore({
    // The cloud may send this text for a missing value.
    imageUrl: 'null',
    videoUrl: video('door-visitor'),
    // 1: a picture that belongs to a record.
    uploadSnapshotParams: { type: 1, deviceId: generalLock.deviceId, id, ctime },
  });
  const stop = store.start();
  await when(() => store.loadState === 'snapshot');
  expect(store.hasVideo).toBe(true);
  expect(store.pressEnable).toBe(false);
  store.loadSnapshotImageSuccess();
  expect(store.pressEnable).toBe(true);
  await simulated.world.events.next('call', ({ title }) => title.includes('RECORD_SNAPSHOT'));
  expect(generalLock.captureRecords[0]?.imageUrl).toMatch(/\.jpg$/);
  stop();
});

test('replaces a picture only if it is missing, not if it has failed to load', async () => {
  const { generalLock, user } = createLockOwner(simulated.world);
  await signInAndLoadCard(user, generalLock.deviceId);
  const videoUrl = video('door-visitor');
  const existing = picture('door-visitor');
  for (const imageUrl of [existing, picture('none')]) {
    generalLock.addCapture({ type: 0, imageUrl, videoUrl });
    const [{ id, ctime = 0 } = { id: 0 }] = generalLock.captureRecords;
    const uploadSnapshotParams = { type: 1, deviceId: generalLock.deviceId, id, ctime };
    const store = new HttpVideoImageStore({ imageUrl, videoUrl, uploadSnapshotParams });
    await store.loadImageError();
    expect(store.loadState).toBe('snapshot');
  }
  await simulated.world.events.next('call', ({ title }) => title.includes('RECORD_SNAPSHOT'));
  const [missing, failed] = generalLock.captureRecords;
  expect([failed?.imageUrl, missing?.imageUrl]).toEqual([
    existing,
    expect.stringMatching(/\.jpg$/),
  ]);
});

test.each([
  ['a picture with a video', video('door-visitor'), true],
  ['a picture whose video is missing', video('none'), false],
  ['a picture without a video', '', false],
])('detects %s', async (_, videoUrl, hasVideo) => {
  const store = new HttpVideoImageStore({ imageUrl: picture('door-visitor'), videoUrl });
  const stop = store.start();
  expect(store.loadState).toBe('remotePicture');
  await store.loadImageSuccess();
  expect(store.hasVideo).toBe(hasVideo);
  stop();
});
