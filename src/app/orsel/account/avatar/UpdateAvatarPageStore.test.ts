import { setUserInfo } from '@orsel/cloud/account/userRecord';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import type { PickerFailure } from '@platform/imagePicker.types';
import { faults } from '@simulator/cloud/Faults';
import { photoPicker } from '@simulator/phone/PhotoPicker';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { UpdateAvatarPageStore } from './UpdateAvatarPageStore';

const simulated = simulatedWorld();
afterEach(clearCache);

function open() {
  const { world } = simulated;
  setUserInfo(world.signIn(world.account('13800000001', { key: 'here' })));
  const store = new UpdateAvatarPageStore({ type: 'userAvatar' });
  return { world, store, ...openStore(store) };
}

test('a picked photo shows at once, and gives way to the former one when the cloud has no use for it', async () => {
  const { world, store, toast, close } = open();
  await store.pick('album');
  expect(store.avatarSource).toMatch(/^\/.*\.jpg$/);
  await when(() => toast() === strings('updateAvatarPage.avatarUpdSuccess'));
  const saved = Config.getInstance().getAvatar();
  expect(saved).toMatch(/^https/);

  faults(world).set('UPDATE_ACCOUNT_USER_AVATAR', { code: 1 });
  await store.pick('camera');
  expect(store.avatarSource).not.toBe(saved);
  await when(() => store.avatarSource === saved);
  expect(toast()).toBe(strings('errorMessage.updateAvatarError'));
  expect(Config.getInstance().getAvatar()).toBe(saved);
  close();
});

test.each<[PickerFailure, string | undefined]>([
  ['cancelled', undefined],
  ['unsupportedImage', strings('customThemeStoragePage.unsupportImageFormatTitle')],
  ['noLibraryPermission', strings('customThemeStoragePage.cameraPermissionTitle')],
  ['albumFailed', strings('customThemeStoragePage.openAlbumFailedTitle')],
])('when the picker ends with "%s", the user reads: %s', async (outcome, text) => {
  const { world, store, toast, close } = open();
  photoPicker(world).outcome = outcome;
  const before = toast();
  await store.pick('album');
  expect(toast()).toBe(text ?? before);
  expect(store.avatarSource).toBe('');
  close();
});

test('who refuses the camera can change their mind in the settings', async () => {
  const { world, store, steps, press, close } = open();
  world.phone.refusedPermissions.add('android.permission.CAMERA');
  await store.pick('camera');
  press(strings('common.confirmTxt'));
  expect(steps).toEqual([['goBack']]);
  await world.events.next('link', ({ title }) => title.includes('settings'));
  close();
});
