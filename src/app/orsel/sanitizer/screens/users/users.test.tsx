/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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
// One test freezes the time. Restoring the timers here works even if that test fails; otherwise
// the waits of later tests could hang.
afterEach(() => jest.useRealTimers());
const friendNumber = '13900000002';
/** An error code without its own message. */
const REFUSED = 9;

test('shows that a user was added, even if another one is already being added', async () => {
  const { card: deviceInfo, sanitizer } = await signInWithSanitizer(app.world);
  const stranger = app.world.account('13900000088');
  const friend = app.world.account(friendNumber);
  // The answer takes 4.5 seconds, half a second longer than the user waits below, so the first
  // share is still under way when the second one starts.
  faults(app.world).set('SANITIZER_SHARE_BING', { delay: 4500 });
  // Time stops only after the sign-in, which therefore still runs with real timers.
  freezeTime();
  const store = new SanitizerAddUserPageStore(deviceInfo, []);
  const { toast, navigationCalls, unmount } = openStore(store);
  app.world.onEnd(unmount);
  store.number.change(stranger.phoneNumber);
  const firstShare = store.addUser();
  // The user stops waiting. The loading indicator allows this after three seconds.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 4000)));
  overlayStack.handleBackKey();
  // Awaited without `fastForward`: going back must end the wait at once, although the answer has
  // not arrived.
  await firstShare;
  // Removes the delay, so that only the first share is slow.
  faults(app.world).clear();
  // Changes the number while the first share is pending. The message about that share must still
  // name the stranger.
  store.number.change(friendNumber);
  const secondShare = store.addUser();
  const addedText = strings('done.added', { name: stranger.phoneNumber });
  await fastForward(waitUntil(() => toast() === addedText));
  await fastForward(secondShare);
  // `toMatchObject` also compares the length of an array, so this shows that the late success of
  // the first share caused no navigation of its own.
  expect(navigationCalls).toMatchObject([
    ['replace', 'sanitizerUserInfoPage', { userInfo: { phoneNumber: friendNumber } }],
  ]);
  // Leaving the loading indicator doesn't cancel a share, so both users have the sanitizer in the
  // end.
  expect([stranger, friend].map((user) => user.hasDevice(sanitizer.serial))).toEqual([true, true]);
});

test('reloads the list of users when the network is back', async () => {
  const { card: deviceInfo, sanitizer } = await signInWithSanitizer(app.world);
  // Without a `userList`, the store has no value until its first load is done. The one user is
  // then the owner.
  const store = new SanitizerUserListPageStore({ deviceInfo });
  app.world.onEnd(openStore(store).unmount);
  await waitUntil(() => store.users.value?.length === 1);
  app.world.phone.online = false;
  // The store must notice the loss first. If the network came back before that, there would be no
  // change to react to.
  await waitUntil(() => !store.isNetwork);
  // The cloud gains a user without any event in the app, so only a reload can bring the count to
  // 2.
  app.world.account(friendNumber).addDevices(sanitizer);
  app.world.phone.online = true;
  await waitUntil(() => store.users.value?.length === 2);
});

test('shares a sanitizer by phone number, and removes the user again', async () => {
  const { card: deviceInfo, sanitizer, account } = await signInWithSanitizer(app.world);
  const friend = app.world.account(friendNumber, { nickName: 'Leo' });
  // Contains just the owner, so the owner's number is turned down by the page itself, and the
  // friend's number is sent.
  const userList = [{ phoneNumber: account.phoneNumber, role: locks.DEVICE_ROLE.MASTER }];
  const adding = openScreen(SanitizerAddUserPage, { deviceInfo, userList });
  const add = strings('sanitizerAddUserPage.addButtonTitle');
  // No Chinese mobile number begins with 154.
  await adding.typeText('15400000002');
  await adding.press(add);
  await adding.waitForText(strings('sanitizerAddUserPage.numberErrorMsg'));
  // The spaces around the number must be ignored, or it would not equal the one in `userList`.
  await adding.typeText(` ${account.phoneNumber} `);
  await adding.press(add);
  await adding.waitForText(strings('sanitizerAddUserPage.deviceHadBindPopContent'));
  await adding.press(strings('common.confirmTxt'));
  // Fails once, so that pressing the button again with the same number succeeds. The form must
  // keep the number after an error.
  faults(app.world).set('SANITIZER_SHARE_BING', { code: REFUSED, times: 1 });
  await adding.typeText(friendNumber);
  await adding.press(add);
  await adding.waitForText(strings('errorMessage.optError'));
  await adding.press(add);
  const userInfo = {
    uid: friend.userId,
    phoneNumber: friendNumber,
    role: locks.DEVICE_ROLE.NORMAL,
  };
  // First waits for the navigation with whatever parameters, then compares those that matter.
  // `toMatchObject` allows further fields, such as a nickname.
  const expectedCall = ['replace', 'sanitizerUserInfoPage', expect.anything()];
  await adding.expectNavigation(...expectedCall);
  expect(adding.navigationCalls.at(-1)).toMatchObject([
    ...expectedCall.slice(0, 2),
    { deviceInfo, userInfo },
  ]);
  adding.unmount();

  // Stays open until the end of the test, so that it can react when the user is removed on the
  // other screen.
  const list = openScreen(SanitizerUserListPage, { deviceInfo });
  await list.waitForText(
    strings('sanitizerUserListPage.mine') + strings('sanitizerUserListPage.admin'),
  );
  // The nickname is the title of the row, because the friend is not the signed-in user.
  await list.press('Leo');
  expect(list.navigationCalls.at(-1)).toMatchObject([
    'push',
    'sanitizerUserInfoPage',
    { userInfo },
  ]);
  await list.press(strings('sanitizerAddUserPage.headerTitle'));
  expect(list.navigationCalls.at(-1)?.[1]).toBe('sanitizerAddUserPage');

  const info = openScreen(SanitizerUserInfoPage, { deviceInfo, userInfo });
  const remove = async () => {
    await info.press(strings('sanitizerUserInfoPage.deleteButtonTitle'));
    await info.press(strings('common.deleteTxt'));
  };
  // The first removal is refused. The page must then show its own message instead of the general
  // one, and the friend keeps the sanitizer.
  faults(app.world).set('SANITIZER_UNBIND', { code: REFUSED, times: 1 });
  await remove();
  await info.waitForText(strings('sanitizerUserInfoPage.deleteFailedMsg'));
  expect(friend.hasDevice(sanitizer.serial)).toBe(true);
  // The user disappears from the list even if reloading fails.
  faults(app.world).set('SANITIZER_USER_LIST', { code: REFUSED });
  await remove();
  await info.expectNavigation('goBack');
  // Checks both sides: the cloud no longer shares the sanitizer, and the open list no longer shows
  // the user.
  expect([friend.hasDevice(sanitizer.serial), screen.queryByText('Leo')]).toEqual([false, null]);
  info.unmount();
  list.unmount();
});
