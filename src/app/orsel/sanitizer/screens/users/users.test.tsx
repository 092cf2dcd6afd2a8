/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { locks } from '@orsel/foundation/constants/locks';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { SanitizerAddUserPage } from './SanitizerAddUserPage';
import { SanitizerAddUserPageStore } from './SanitizerAddUserPageStore';
import { SanitizerUserInfoPage } from './SanitizerUserInfoPage';
import { SanitizerUserListPage } from './SanitizerUserListPage';
import { SanitizerUserListPageStore } from './SanitizerUserListPageStore';

const app = simulatedWorld();
afterEach(() => jest.useRealTimers());
const leo = '13900000002';
/** Of a cloud that says no more than that. */
const REFUSED = 9;

test('who corrects a number that they wait for no more shares with both, and knows it', async () => {
  const { card: deviceInfo, sanitizer } = await signInWithSanitizer(app.world);
  const stranger = app.world.account('13900000088');
  const friend = app.world.account(leo);
  faults(app.world).set('SANITIZER_SHARE_BING', { delay: 4500 });
  freezeTime();
  const store = new SanitizerAddUserPageStore(deviceInfo, []);
  const { toast, steps, close } = openStore(store);
  app.world.onEnd(close);
  store.number.change(stranger.phoneNumber);
  const wait = store.addUser();
  await fastForward(new Promise((resolve) => setTimeout(resolve, 4000)));
  overlayStack.handleBackKey();
  await wait;
  faults(app.world).clear();
  store.number.change(leo);
  const sharing = store.addUser();
  const done = strings('done.added', { name: stranger.phoneNumber });
  await fastForward(waitUntil(() => toast() === done));
  await fastForward(sharing);
  expect(steps).toMatchObject([
    ['replace', 'sanitizerUserInfoPage', { userInfo: { phoneNumber: leo } }],
  ]);
  expect([stranger, friend].map((user) => user.hasDevice(sanitizer.serial))).toEqual([true, true]);
});

test('the list is read anew when the network is back', async () => {
  const { card: deviceInfo, sanitizer } = await signInWithSanitizer(app.world);
  const store = new SanitizerUserListPageStore({ deviceInfo });
  app.world.onEnd(openStore(store).close);
  await waitUntil(() => store.users.value?.length === 1);
  app.world.phone.online = false;
  await waitUntil(() => !store.isNetwork);
  app.world.account(leo).addDevices(sanitizer);
  app.world.phone.online = true;
  await waitUntil(() => store.users.value?.length === 2);
});

test('a sanitizer is shared by phone number, and can be taken back', async () => {
  const { card: deviceInfo, sanitizer, account } = await signInWithSanitizer(app.world);
  const friend = app.world.account(leo, { nickName: 'Leo' });
  const userList = [{ phoneNumber: account.phoneNumber, role: locks.DEVICE_ROLE.MASTER }];
  const adding = openScreen(SanitizerAddUserPage, { deviceInfo, userList });
  const add = strings('sanitizerAddUserPage.addButtonTitle');
  await adding.write('15400000002');
  await adding.press(add);
  await adding.shows(strings('sanitizerAddUserPage.numberErrorMsg'));
  await adding.write(` ${account.phoneNumber} `);
  await adding.press(add);
  await adding.shows(strings('sanitizerAddUserPage.deviceHadBindPopContent'));
  await adding.press(strings('common.confirmTxt'));
  faults(app.world).set('SANITIZER_SHARE_BING', { code: REFUSED, times: 1 });
  await adding.write(leo);
  await adding.press(add);
  await adding.shows(strings('errorMessage.optError'));
  await adding.press(add);
  const userInfo = { uid: friend.userId, phoneNumber: leo, role: locks.DEVICE_ROLE.NORMAL };
  const step = ['replace', 'sanitizerUserInfoPage', expect.anything()];
  await adding.leads(...step);
  expect(adding.steps.at(-1)).toMatchObject([...step.slice(0, 2), { deviceInfo, userInfo }]);
  adding.close();

  const list = openScreen(SanitizerUserListPage, { deviceInfo });
  await list.shows(strings('sanitizerUserListPage.mine') + strings('sanitizerUserListPage.admin'));
  await list.press('Leo');
  expect(list.steps.at(-1)).toMatchObject(['push', 'sanitizerUserInfoPage', { userInfo }]);
  await list.press(strings('sanitizerAddUserPage.headerTitle'));
  expect(list.steps.at(-1)?.[1]).toBe('sanitizerAddUserPage');

  const info = openScreen(SanitizerUserInfoPage, { deviceInfo, userInfo });
  const remove = async () => {
    await info.press(strings('sanitizerUserInfoPage.deleteButtonTitle'));
    await info.press(strings('common.deleteTxt'));
  };
  faults(app.world).set('SANITIZER_UNBIND', { code: REFUSED, times: 1 });
  await remove();
  await info.shows(strings('sanitizerUserInfoPage.deleteFailedMsg'));
  expect(friend.hasDevice(sanitizer.serial)).toBe(true);
  // The list below needs no further answer to leave them out.
  faults(app.world).set('SANITIZER_USER_LIST', { code: REFUSED });
  await remove();
  await info.leads('goBack');
  expect([friend.hasDevice(sanitizer.serial), screen.queryByText('Leo')]).toEqual([false, null]);
  info.close();
  list.close();
});
