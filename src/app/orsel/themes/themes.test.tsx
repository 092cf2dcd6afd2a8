/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { JPushService } from '@orsel/cloud/push/JPushService';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { folders } from '@platform/files';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { runInAction } from 'mobx';
import { CustomThemeInfoPage } from './info/CustomThemeInfoPage';
import { CustomThemeStoragePage } from './library/CustomThemeStoragePage';
import { CustomThemeStoragePageStore } from './library/CustomThemeStoragePageStore';
import { CustomThemeSelectThemePage } from './pager/CustomThemeSelectThemePage';
import { CustomThemeSelectThemePageStore } from './pager/CustomThemeSelectThemePageStore';
import { RateLimiter } from './RateLimiter';

const simulated = simulatedWorld();

beforeEach(() => JPushService.getInstance().init());
// A test that freezes time would otherwise leave its fake timers to the tests after it.
afterEach(() => jest.useRealTimers());
afterEach(() => JPushService.getInstance().release());

// Sample themes used below: 3 is "Hills", 4 is "Sea". `generalLock.synchronise()`: the lock carries out the
// pending changes.
async function setUp() {
  // Each test gets its own lock and user. The sign-in has to come first, because the later
  // requests are made for the signed-in user.
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  const userInfo = users.find(({ currentUser }) => currentUser);
  if (!userInfo) {
    throw new Error('Robin does not use the lock');
  }
  // Loads the themes anew on each call, so a test can change the simulated lock first and then
  // open a screen with the result.
  const fetchThemes = () =>
    unwrap(generalLocks().getCustomThemeInfoAndUserDetail(lockInfo, userInfo));
  // `as const` keeps the category as the literal 'all'. As a plain string, it wouldn't fit
  // `ThemeCategory`.
  const params = { lockInfo, userInfo, category: 'all' } as const;
  const openTheme = async (themeId: number) =>
    openScreen(CustomThemeSelectThemePage, { ...params, themes: await fetchThemes(), themeId });
  return { generalLock, lockInfo, userInfo, params, fetchThemes, openTheme };
}

const setButton = strings('customThemeSelectThemePage.setThemeForUserTitle');
const removeButton = strings('customThemeSelectThemePage.removeThemeFromDeviceTitle');
const inProgressText = strings('customThemeSelectThemePage.themeSetting');

/**
 * Builds the expected line from the same translations as the app. The result is a translated text
 * itself: 'Failed' selects the key ending in `themeUserEnableResultFailed`, and its text is
 * inserted into the sentence.
 */
const resultText = (themeName: string, result: 'Success' | 'Failed') =>
  strings('customThemeInfoPage.setThemeForUserTitle', {
    themeName,
    userName: 'Robin',
    result: strings(`customThemeInfoPage.themeUserEnableResult${result}`),
  });

test('shows the results of several requests in one toast', async () => {
  const { generalLock, lockInfo, userInfo, openTheme } = await setUp();
  const { press, waitForText } = await openTheme(3);
  await press(setButton);
  await waitForText(inProgressText);
  // Goes straight to the cloud, past the screen, so the toast can learn of this deletion only from
  // the lock's report. The wait before it makes sure that the request for "Hills" comes first,
  // which fixes the order of the lines.
  await unwrap(generalLocks().deleteTheme(lockInfo, userInfo, 4));
  // Runs only now, so that both tasks are pending and their reports arrive close together.
  generalLock.synchronise();
  const deleted = strings('customThemeInfoPage.deleteThemeTitle', {
    themeName: 'Sea',
    result: strings('customThemeInfoPage.themeUserEnableResultSuccess'),
  });
  // The toast separates its lines with a line break. The space matches it because the text search
  // collapses whitespace.
  await waitForText(`${resultText('Hills', 'Success')} ${deleted}`);
  // This button exists only for themes on the lock.
  await press(removeButton);
});

test('lets the user set a theme again after the lock has rejected it', async () => {
  const { generalLock, openTheme } = await setUp();
  // The lock rejects the next change.
  generalLock.themes.nextResult = 1;
  const { press, waitForText } = await openTheme(3);
  await press(setButton);
  await waitForText(inProgressText);
  generalLock.synchronise();
  await waitForText(resultText('Hills', 'Failed'));
  // Works only if the button has returned. As long as the rejected theme counted as the user's
  // choice, `getThemeStatus` would report it as being set and offer no actions.
  await press(setButton);
});

test('shows the current state if the lock finishes a change before the cloud responds', async () => {
  const { generalLock, openTheme } = await setUp();
  const { press } = await openTheme(3);
  const cloudFaults = faults(simulated.world);
  await press(setButton);
  // A task on the lock proves that the cloud has accepted the request. Only the loading of the
  // list that follows is to be slowed down.
  await waitUntil(() => generalLock.tasks.length > 0);
  // The lock finishes while the first of two slow responses is pending.
  cloudFaults.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { delay: 500, times: 2 });
  // The count falls from 2 to 1 when the first slow response is used, so the lock finishes after
  // that request has begun but before its answer arrives.
  await waitUntil(() => cloudFaults.get('GENERAL_LOCK_GET_CUSTOM_THEME_INFO')?.times === 1);
  generalLock.synchronise();
  // The first response may still describe the theme as pending, and a pending theme has no such
  // button. The press therefore needs the state from after the lock has finished.
  await press(removeButton);
});

test('shows no message if the user leaves after the lock has deleted the theme', async () => {
  const { generalLock, params, fetchThemes } = await setUp();
  // Uses the store without its page, because the test needs the promise of the request and has to
  // unmount while it is running.
  const store = new CustomThemeSelectThemePageStore({
    ...params,
    themes: await fetchThemes(),
    themeId: 4,
  });
  const { unmount, toast } = openStore(store);
  const cloudFaults = faults(simulated.world);
  cloudFaults.set('GENERAL_LOCK_DELETE_THEME', { delay: 100 });
  // Not awaited yet. The response takes 100 ms, and in this time the lock deletes the theme and
  // the user leaves.
  const request = store.themes.requestAction(
    'delete',
    { themeId: 4, themeName: 'Sea' },
    'customThemeSelectThemePage.themeDataError',
  );
  await waitUntil(() => generalLock.tasks.length > 0);
  generalLock.synchronise();
  unmount();
  await request;
  // The deletion is no longer pending by now, and in that case `themeActionText` returns undefined
  // instead of a text about a request.
  expect(toast()).toBeUndefined();
});

test('updates the switch even while the list of themes is loading', async () => {
  const { generalLock, lockInfo, userInfo } = await setUp();
  const { press, waitForText } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const themeRow = strings('customThemeInfoPage.themeWelcomeTitle');
  await waitForText(themeRow);
  const cloudFaults = faults(simulated.world);
  // The list gets no answer from here on, so the switch has to take its state from the user's
  // details alone.
  cloudFaults.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { silent: true });
  cloudFaults.set('GET_USER_DETAIL', { delay: 500, times: 1 });
  await press(strings('customThemeInfoPage.themeHeaderTitle'));
  // The entry disappears once its single use is spent. The lock finishes after that, so this slow
  // response can't contain the final state, and the details have to be loaded again.
  await waitUntil(() => !cloudFaults.get('GET_USER_DETAIL'));
  generalLock.synchronise();
  // The row is visible only while themes are on. The longer timeout leaves time for the delayed
  // response and the loading after it.
  await waitFor(() => expect(screen.queryByText(themeRow)).toBeNull(), { timeout: 4000 });
});

test('lets a user who never had a theme turn one on', async () => {
  const { generalLock, lockInfo, userInfo } = await setUp();
  const neverSet = { customEnabled: null, customEnabledStatus: null, themeSyncedStatus: null };
  // Changes the simulated choice in place, before the screen loads it.
  Object.assign(generalLock.themes.getChoice(generalLock.people.requireUser(1)), neverSet);
  const { press, waitForText } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const themeSwitch = strings('customThemeInfoPage.themeHeaderTitle');
  await waitForText(themeSwitch);
  // `getThemeSwitch` regards only status 0 as settled, so a null that reached it would count as
  // pending and show this tip. The nulls have to be replaced before that.
  expect(screen.queryByText(strings('customThemeInfoPage.themeSyncingTip'))).toBeNull();
  await press(themeSwitch);
  await waitForText(strings('customThemeInfoPage.themeSyncingTip'));
  generalLock.synchronise();
  await waitForText(strings('customThemeInfoPage.themeWelcomeTitle'));
});

test('cancels a pending change with the same switch, and shows an error for an offline lock', async () => {
  const { generalLock, lockInfo, userInfo } = await setUp();
  const { press, waitForText, unmount } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const themeRow = strings('customThemeInfoPage.themeWelcomeTitle');
  const themeSwitch = strings('customThemeInfoPage.themeHeaderTitle');
  await waitForText(themeRow);
  // Rejects only the second press, regardless of the speed of the test.
  jest
    .spyOn(RateLimiter.prototype, 'tryAcquire')
    .mockReturnValue(true)
    .mockReturnValueOnce(true)
    .mockReturnValueOnce(false);
  await press(themeSwitch);
  await waitForText(strings('customThemeInfoPage.themeSyncingTip'));
  await press(themeSwitch);
  await waitForText(strings('customThemeInfoPage.themeOptTooFrequently'));
  // The change is still pending, because the lock hasn't synchronised. This press therefore
  // cancels it instead of requesting another one, and the row returns.
  await press(themeSwitch);
  await waitForText(themeRow);
  expect(generalLock.themes.getChoice(generalLock.people.requireUser(1)).customEnabled).toBe(true);
  // Leaves only one switch with this label for the presses that follow.
  unmount();

  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  // Delays the switch until the app knows that the lock is offline. Otherwise, a disabled switch would
  // replace the one that the test presses, and the press could get lost.
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { delay: 100 });
  const offline = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  await offline.press(themeSwitch);
  await offline.waitForText(strings('common.keepAliveNotOnlinePopContent'));
  await offline.press(strings('common.confirmTxt'));

  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  // The app returns to the foreground, which makes the screen notice that the lock is online
  // again. Setting 'active' alone would change nothing, because the state has to leave it first.
  simulated.world.phone.appState = 'background';
  simulated.world.phone.appState = 'active';
  await offline.press(themeSwitch);
  await offline.waitForText(strings('customThemeInfoPage.themeSyncingTip'));
});

test('shows the actual state of the switch after a lost response', async () => {
  // Time stands still from here on, so each wait below has to go through `fastForward`. A plain
  // `await` on something that needs a timer would never finish.
  freezeTime();
  const { lockInfo, userInfo } = await fastForward(setUp());
  const { press, waitForText } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const themeSwitch = strings('customThemeInfoPage.themeHeaderTitle');
  await fastForward(press(themeSwitch));
  await fastForward(waitForText(strings('customThemeInfoPage.themeSyncingTip')));
  // The switch accepts only one press per second.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 1000)));
  const cancelRequest = 'GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS';
  // The cloud still carries out the cancellation, but its response gets lost. Only one response is
  // cut, so the loading that follows can succeed.
  faults(simulated.world).set(cancelRequest, { cut: true, times: 1 });
  await fastForward(press(themeSwitch));
  await fastForward(waitForText(strings('errorMessage.networkError')));
  // The row shows that the app has loaded the state again after the error instead of assuming that
  // the cancellation failed.
  await fastForward(waitForText(strings('customThemeInfoPage.themeWelcomeTitle')));
});

test("shows no error if a theme was set but the list can't be reloaded", async () => {
  const { generalLock, userInfo, params, fetchThemes } = await setUp();
  const store = new CustomThemeSelectThemePageStore({
    ...params,
    themes: await fetchThemes(),
    themeId: 3,
  });
  const { toast } = openStore(store);
  // Set after `fetchThemes`, which needs the same request. Without `times`, the reload fails
  // however often it is tried.
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { status: 500 });
  await store.requestAction('set');
  // Confirms that the request itself took effect. Without this, a request that was never sent
  // would also leave the toast empty.
  expect(
    generalLock.themes.getChoice(generalLock.people.requireUser(userInfo.id)).themeIdSyncing,
  ).toBe(3);
  expect(toast()).toBeUndefined();
});

test('recovers from a temporary cloud failure, and only reacts to presses on the switch itself', async () => {
  const { lockInfo, userInfo } = await setUp();
  const cloudFaults = faults(simulated.world);
  // Both requests fail once, so the screen first offers a retry, and a single press on it is
  // enough.
  cloudFaults.set('GENERAL_LOCK_GET_LOCK_STATUS', { status: 500, times: 1 });
  cloudFaults.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { status: 500, times: 1 });
  const { press, waitForText } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  await press(strings('common.retryTxt'));
  // The empty count leaves the beginning of the tip, which the pattern below matches whatever the
  // actual limit is.
  const tip = strings('customThemeInfoPage.themeCountLimitTip', { count: '' });
  // A press next to the switch has no effect.
  fireEvent.click(await screen.findByText(new RegExp(`^${tip}`)));
  await press(strings('customThemeInfoPage.themeHeaderTitle'));
  await waitForText(strings('customThemeInfoPage.themeSyncingTip'));
  // The real rate limiter is active here. If the click on the tip had counted as a press, the one
  // on the switch would have come too soon and shown this message.
  expect(screen.queryByText(strings('customThemeInfoPage.themeOptTooFrequently'))).toBeNull();
});

test("delays the lock's report until the user has returned from another screen", async () => {
  const { generalLock, params, fetchThemes } = await setUp();
  generalLock.themes.nextResult = 1;
  const routeParams = { ...params, themes: await fetchThemes(), themeId: 3 };
  // The library (all themes) is open below the pager (one theme at a time). Only the topmost theme screen may
  // show the report.
  const library = openStore(new CustomThemeStoragePageStore(routeParams));
  const pager = openStore(new CustomThemeSelectThemePageStore(routeParams));
  await pager.screen.store.requestAction('set');
  // Simulates another screen by taking the focus away. MobX runs its reactions when the action
  // ends, so the toast can be checked right after the call.
  const setCovered = (isCovered: boolean) =>
    runInAction(() => {
      pager.screen.store.isFocused = !isCovered;
    });
  // Counts the messages that have arrived. Without this, the check for an empty toast could pass
  // merely because the report was still on its way.
  const onPush = jest.fn();
  const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, onPush);
  setCovered(true);
  generalLock.synchronise();
  // The first push message is the lock's report. The second one only says that something has changed.
  await waitUntil(() => onPush.mock.calls.length === 2);
  expect(pager.toast()).toBeUndefined();
  setCovered(false);
  expect(pager.toast()).toBe(resultText('Hills', 'Failed'));
  stop();
  pager.unmount();
  library.unmount();
});

test('refuses a theme if the lock is full, but not if the limit is unknown', async () => {
  const { generalLock, openTheme } = await setUp();
  // No slot is free if the limit equals the number of themes on the lock, because `hasFreeSlot`
  // requires the used count to be lower than the maximum.
  generalLock.themes.limits.maxThemeCount = generalLock.themes.rowsOnLock.length;
  const full = await openTheme(3);
  await full.press(setButton);
  await full.waitForText(strings('customThemeSelectThemePage.themeCountLimitTip'));
  full.unmount();

  // Makes room for the theme, because the cloud also enforces the limit.
  generalLock.themes.limits.maxThemeCount += 1;
  // `hasFreeSlot` reads the fields of `themeCount` without a check, so the app has to replace the
  // null before it asks for a free slot.
  const data = { themelist: generalLock.themes.rows, themeCount: null };
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { code: 0, data });
  const withoutLimit = await openTheme(3);
  await withoutLimit.press(setButton);
  await withoutLimit.waitForText(inProgressText);
});

test('creates a theme from a photo, and deletes a damaged picture from the cache', async () => {
  const { phone } = simulated.world;
  const { generalLock, params, fetchThemes, openTheme } = await setUp();
  const library = openScreen(CustomThemeStoragePage, { ...params, themes: await fetchThemes() });
  await library.press(new RegExp(`^${strings('customThemeStoragePage.addTitle')}`));
  await library.press(strings('customThemeStoragePage.albumTitle'));
  await library.waitForText(strings('customThemeStoragePage.themeAlreadySetTitle'));
  library.unmount();

  // Reads the folder on each call, so that `waitFor` sees the file disappear.
  const copies = () =>
    phone.files.listFiles(folders.caches).filter((name) => name.includes('decTheme'));
  // The new theme is the last row. The fallback only satisfies the type, since no theme is
  // expected to have the ID 0.
  await openTheme(generalLock.themes.rows.at(-1)?.themeId ?? 0);
  await waitFor(() => expect(document.querySelector('img[src*=decTheme]')).not.toBeNull());
  expect(copies()).toHaveLength(1);
  // Reports the picture as damaged by hand, so the test needs no broken file. The page has to
  // react by deleting the cached copy, because it would otherwise load the same file again.
  fireEvent.error(document.querySelector('img[src*=decTheme]') ?? document.body);
  await waitFor(() => expect(copies()).toEqual([]));
});
