import type { ViewerRecord } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { ios } from '@simulator/phone/phoneModels';
import { picture, video } from '@simulator/sample/urls';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { LocalVideoViewerPageStore } from './LocalVideoViewerPageStore';

const simulated = simulatedWorld();

const visitor: ViewerRecord = { name: 'Visitor', time: 1, videoUrl: video('door-visitor') };
const courier: ViewerRecord = { name: 'Courier', time: 2, videoUrl: video('door-visitor') };
const missing: ViewerRecord = { name: 'Lost', time: 3, videoUrl: video('none') };
const photo: ViewerRecord = { name: 'Still', time: 4, imageUrl: picture('door-empty') };

function open(...videoDatas: ViewerRecord[]) {
  const store = new LocalVideoViewerPageStore({ videoDatas, currentIndex: 0 });
  const waitForStatus = (videoStatus: string) =>
    when(() => store.clip?.videoStatus === videoStatus);
  return { store, waitForStatus, ...openStore(store) };
}

test("doesn't play a video after the user has swiped away from it, but lets the user play the next one", async () => {
  const { store, waitForStatus, unmount } = open(visitor, courier);
  store.startPlayVideo(visitor);
  store.stopPlaying();
  store.showSlide(1);
  expect(store.clip).toBeUndefined();
  store.startPlayVideo(courier);
  await waitForStatus('playing');
  expect(store.clip?.record).toBe(courier);
  unmount();
});

test('shows an error for a missing video, and allows a retry', async () => {
  const { store, waitForStatus, unmount } = open(missing);
  store.startPlayVideo(missing);
  expect(store.clip?.videoStatus).toBe('downloading');
  await waitForStatus('failed');
  store.startPlayVideo(missing);
  expect(store.clip?.videoStatus).toBe('downloading');
  await waitForStatus('failed');
  unmount();
});

test.each([
  ['video', visitor, 'mp4'],
  // The simulated pictures are SVG files.
  ['photo', photo, 'svg'],
])("saves a %s to the phone's photo library", async (kind, record, extension) => {
  const { store, unmount } = open(record);
  await store.save();
  // The simulated phone reports saved files as this event.
  const { title, text } = await simulated.world.events.next('share');
  expect(title).toContain(kind);
  expect(text?.endsWith(`.${extension}`)).toBe(true);
  unmount();
});

test('offers to open the settings instead of saving if access to the photos is denied', async () => {
  const { phone } = simulated.world;
  // iOS requires a permission for the photo library. Android no longer does since version 13.
  phone.properties = ios;
  phone.refusedPermissions.add('photos');
  // The app only reads the new `properties` when it starts.
  await simulated.restartApp();
  const { store, pressPopupButton, navigationCalls, unmount } = open(visitor);
  await store.save();
  pressPopupButton(strings('common.goSet'));
  await waitUntil(() => navigationCalls.length > 0);
  // The viewer closes, whichever button the user presses.
  expect(navigationCalls).toEqual([['goBack']]);
  expect(simulated.world.events.all('share')).toEqual([]);
  unmount();
});
