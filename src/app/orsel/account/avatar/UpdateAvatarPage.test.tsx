/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { releasePendingPresses } from '@components/pendingPresses';
import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { Config } from '@orsel/foundation/session/Config';
import { getFileName } from '@orsel/foundation/utils/StringUtils';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { PickerFailure } from '@platform/imagePicker.types';
import { faults } from '@simulator/cloud/Faults';
import { photoPicker } from '@simulator/phone/PhotoPicker';
import { simulatedWorld } from '@simulator/testing';
import { waitFor } from '@testing-library/react';
import { UpdateAvatarPage } from './UpdateAvatarPage';
import { UpdateAvatarPageStore } from './UpdateAvatarPageStore';

const simulated = simulatedWorld();
const album = strings('updateAvatarPage.fromAlbum');
const camera = strings('updateAvatarPage.takePhoto');

function open() {
  const { world } = simulated;
  setUserInfo(world.signIn(world.account('13800000001')));
  const picture = () => document.querySelector('img')?.src;
  return { world, picture, ...openScreen(UpdateAvatarPage, { type: 'userAvatar' }) };
}

test('shows a selected photo at once, and restores the previous one if the upload fails', async () => {
  const { world, picture, press, waitForText } = open();
  expect(picture()).toBeUndefined();
  await press(album);
  await waitForText(strings('updateAvatarPage.avatarUpdSuccess'));
  const selected = picture();
  expect(selected).toBeDefined();
  const saved = Config.getInstance().getAvatar();
  expect(saved).toMatch(/^https/);

  faults(world).set('UPDATE_ACCOUNT_USER_AVATAR', { code: 1, delay: 100 });
  await press(camera);
  await waitFor(() => expect(picture()).not.toBe(selected));
  await waitForText(strings('errorMessage.updateAvatarError'));
  expect(Config.getInstance().getAvatar()).toBe(saved);
});

test('lets the user select another photo after cancelling an upload, and deletes both temporary files', async () => {
  const { world } = simulated;
  setUserInfo(world.signIn(world.account('13800000001')));
  const store = new UpdateAvatarPageStore({ type: 'userAvatar' });
  const { unmount } = openStore(store);
  faults(world).set('UPDATE_ACCOUNT_USER_AVATAR', { delay: 100, times: 1 });
  const firstUpload = store.pick('album');
  await waitUntil(() => store.avatarSource !== '');
  // Simulates the cancel button of the loading indicator.
  store.pendingTasks.cancelAll();
  releasePendingPresses();
  await firstUpload;
  const previous = store.avatarSource;
  await store.pick('camera');
  expect(store.avatarSource).not.toBe(previous);
  expect(Config.getInstance().getAvatar()).toContain(getFileName(store.avatarSource));
  unmount();
  await waitUntil(() => world.phone.files.listFiles('/app/caches').length === 0);
});

test.each<[PickerFailure, string]>([
  ['unsupportedImage', strings('customThemeStoragePage.unsupportImageFormatTitle')],
  ['noLibraryPermission', strings('permissionMessage.noPhotoPermissionPopContent')],
  ['albumFailed', strings('customThemeStoragePage.openAlbumFailedTitle')],
])('explains the picker error "%s": %s', async (outcome, text) => {
  const { world, picture, press, waitForText } = open();
  photoPicker(world).outcome = outcome;
  await press(album);
  await waitForText(text);
  expect(picture()).toBeUndefined();
});

test("closes the screen and opens the phone's settings if access to the camera is denied", async () => {
  const { world, press, expectNavigation } = open();
  world.phone.refusedPermissions.add('android.permission.CAMERA');
  await press(camera);
  await press(strings('common.confirmTxt'));
  await expectNavigation('goBack');
  await world.events.next('link', ({ title }) => title.includes('settings'));
});
