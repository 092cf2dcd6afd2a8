/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { JPushService } from '@orsel/cloud/push/JPushService';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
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
afterEach(() => jest.useRealTimers());
afterEach(() => JPushService.getInstance().release());

async function atHome() {
  const { generalLock, user } = createLockOwner(simulated.world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const users = await unwrap(generalLocks().getUserList(lockInfo));
  const userInfo = users.find(({ currentUser }) => currentUser);
  if (!userInfo) {
    throw new Error('Robin does not use the lock');
  }
  const read = () => unwrap(generalLocks().getCustomThemeInfoAndUserDetail(lockInfo, userInfo));
  const params = { lockInfo, userInfo, category: 'all' } as const;
  const openTheme = async (themeId: number) =>
    openScreen(CustomThemeSelectThemePage, { ...params, themes: await read(), themeId });
  return { generalLock, lockInfo, userInfo, params, read, openTheme };
}

const set = strings('customThemeSelectThemePage.setThemeForUserTitle');
const remove = strings('customThemeSelectThemePage.removeThemeFromDeviceTitle');
const setting = strings('customThemeSelectThemePage.themeSetting');

const told = (themeName: string, result: 'Success' | 'Failed') =>
  strings('customThemeInfoPage.setThemeForUserTitle', {
    themeName,
    userName: 'Robin',
    result: strings(`customThemeInfoPage.themeUserEnableResult${result}`),
  });

test('the end of several things is told once, when the lock has done them all', async () => {
  const { generalLock, lockInfo, userInfo, openTheme } = await atHome();
  const { press, shows } = await openTheme(3);
  await press(set);
  await shows(setting);
  await unwrap(generalLocks().deleteTheme(lockInfo, userInfo, 4));
  generalLock.synchronise();
  const deleted = strings('customThemeInfoPage.deleteThemeTitle', {
    themeName: 'Sea',
    result: strings('customThemeInfoPage.themeUserEnableResultSuccess'),
  });
  await shows(`${told('Hills', 'Success')} ${deleted}`);
  await press(remove);
});

test('a lock that refuses a theme leaves it to be chosen again', async () => {
  const { generalLock, openTheme } = await atHome();
  generalLock.themes.nextResult = 1;
  const { press, shows } = await openTheme(3);
  await press(set);
  await shows(setting);
  generalLock.synchronise();
  await shows(told('Hills', 'Failed'));
  await press(set);
});

test('a lock can be faster than the answer that it has been asked', async () => {
  const { generalLock, openTheme } = await atHome();
  const { press } = await openTheme(3);
  const cloud = faults(simulated.world);
  await press(set);
  await waitUntil(() => generalLock.tasks.length > 0);
  cloud.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { delay: 500, times: 2 });
  await waitUntil(() => cloud.get('GENERAL_LOCK_GET_CUSTOM_THEME_INFO')?.times === 1);
  generalLock.synchronise();
  await press(remove);
});

test('whose theme has gone before the answer is not told that the lock has still to delete it', async () => {
  const { generalLock, params, read } = await atHome();
  const store = new CustomThemeSelectThemePageStore({
    ...params,
    themes: await read(),
    themeId: 4,
  });
  const { close, toast } = openStore(store);
  const cloud = faults(simulated.world);
  cloud.set('GENERAL_LOCK_DELETE_THEME', { delay: 100 });
  const order = store.themes.requestAction(
    'delete',
    { themeId: 4, themeName: 'Sea' },
    'customThemeSelectThemePage.themeDataError',
  );
  await waitUntil(() => generalLock.tasks.length > 0);
  generalLock.synchronise();
  close();
  await order;
  expect(toast()).toBeUndefined();
});

test('a switch stands as the lock has it, though the themes are still being read', async () => {
  const { generalLock, lockInfo, userInfo } = await atHome();
  const { press, shows } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const theme = strings('customThemeInfoPage.themeWelcomeTitle');
  await shows(theme);
  const cloud = faults(simulated.world);
  cloud.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { silent: true });
  cloud.set('GET_USER_DETAIL', { delay: 500, times: 1 });
  await press(strings('customThemeInfoPage.themeHeaderTitle'));
  await waitUntil(() => !cloud.get('GET_USER_DETAIL'));
  generalLock.synchronise();
  await waitFor(() => expect(screen.queryByText(theme)).toBeNull(), { timeout: 4000 });
});

test('for who never had a theme it is off, and can be switched on', async () => {
  const { generalLock, lockInfo, userInfo } = await atHome();
  const nothing = { customEnabled: null, customEnabledStatus: null, themeSyncedStatus: null };
  Object.assign(generalLock.themes.getChoice(generalLock.people.requireUser(1)), nothing);
  const { press, shows } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const enable = strings('customThemeInfoPage.themeHeaderTitle');
  await shows(enable);
  expect(screen.queryByText(strings('customThemeInfoPage.themeSyncingTip'))).toBeNull();
  await press(enable);
  await shows(strings('customThemeInfoPage.themeSyncingTip'));
  generalLock.synchronise();
  await shows(strings('customThemeInfoPage.themeWelcomeTitle'));
});

test('what the lock has not heard of is taken back by the same switch; an offline lock is not asked', async () => {
  const { generalLock, lockInfo, userInfo } = await atHome();
  const { press, shows, close } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const theme = strings('customThemeInfoPage.themeWelcomeTitle');
  const enable = strings('customThemeInfoPage.themeHeaderTitle');
  await shows(theme);
  // The second press comes too soon, however busy the machine is.
  jest
    .spyOn(RateLimiter.prototype, 'tryAcquire')
    .mockReturnValue(true)
    .mockReturnValueOnce(true)
    .mockReturnValueOnce(false);
  await press(enable);
  await shows(strings('customThemeInfoPage.themeSyncingTip'));
  await press(enable);
  await shows(strings('customThemeInfoPage.themeOptTooFrequently'));
  await press(enable);
  await shows(theme);
  expect(generalLock.themes.getChoice(generalLock.people.requireUser(1)).customEnabled).toBe(true);
  close();

  generalLock.status = { ...generalLock.status, online: 0, onlineV2: 0 };
  // What is pressed is drawn anew once the lock is known to be offline.
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { delay: 100 });
  const offline = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  await offline.press(enable);
  await offline.shows(strings('common.keepAliveNotOnlinePopContent'));
  await offline.press(strings('common.confirmTxt'));

  // Somebody wakes it, and comes back to the app.
  generalLock.status = { ...generalLock.status, online: 1, onlineV2: 1 };
  simulated.world.phone.appState = 'background';
  simulated.world.phone.appState = 'active';
  await offline.press(enable);
  await offline.shows(strings('customThemeInfoPage.themeSyncingTip'));
});

test('a switch whose last answer was lost shows what the cloud has made of it', async () => {
  freezeTime();
  const { lockInfo, userInfo } = await fastForward(atHome());
  const { press, shows } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  const enable = strings('customThemeInfoPage.themeHeaderTitle');
  await fastForward(press(enable));
  await fastForward(shows(strings('customThemeInfoPage.themeSyncingTip')));
  await fastForward(new Promise((done) => setTimeout(done, 1000)));
  const takeBack = 'GENERAL_LOCK_REVOCATION_CUSTOM_THEME_STATUS';
  faults(simulated.world).set(takeBack, { cut: true, times: 1 });
  await fastForward(press(enable));
  await fastForward(shows(strings('errorMessage.networkError')));
  await fastForward(shows(strings('customThemeInfoPage.themeWelcomeTitle')));
});

test('a theme that the cloud has taken is not told as failed, though nothing more is heard of it', async () => {
  const { generalLock, userInfo, params, read } = await atHome();
  const store = new CustomThemeSelectThemePageStore({
    ...params,
    themes: await read(),
    themeId: 3,
  });
  const { toast } = openStore(store);
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { status: 500 });
  await store.requestAction('set');
  expect(
    generalLock.themes.getChoice(generalLock.people.requireUser(userInfo.id)).themeIdSyncing,
  ).toBe(3);
  expect(toast()).toBeUndefined();
});

test('a cloud that fails for a moment shuts nothing, and only the switch switches', async () => {
  const { lockInfo, userInfo } = await atHome();
  const cloud = faults(simulated.world);
  cloud.set('GENERAL_LOCK_GET_LOCK_STATUS', { status: 500, times: 1 });
  cloud.set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { status: 500, times: 1 });
  const { press, shows } = openScreen(CustomThemeInfoPage, { lockInfo, userInfo });
  await press(strings('common.retryTxt'));
  const tip = strings('customThemeInfoPage.themeCountLimitTip', { count: '' });
  fireEvent.click(await screen.findByText(new RegExp(`^${tip}`)));
  await press(strings('customThemeInfoPage.themeHeaderTitle'));
  await shows(strings('customThemeInfoPage.themeSyncingTip'));
  expect(screen.queryByText(strings('customThemeInfoPage.themeOptTooFrequently'))).toBeNull();
});

test('whoever is with a visitor hears afterwards what the lock has made of their theme', async () => {
  const { generalLock, params, read } = await atHome();
  generalLock.themes.nextResult = 1;
  const page = { ...params, themes: await read(), themeId: 3 };
  const library = openStore(new CustomThemeStoragePageStore(page));
  const pager = openStore(new CustomThemeSelectThemePageStore(page));
  await pager.screen.store.requestAction('set');
  const cover = (isCovered: boolean) =>
    runInAction(() => {
      pager.screen.store.isFocused = !isCovered;
    });
  const hear = jest.fn();
  const stop = AppEventBus.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, hear);
  cover(true);
  generalLock.synchronise();
  await waitUntil(() => hear.mock.calls.length === 2);
  expect(pager.toast()).toBeUndefined();
  cover(false);
  expect(pager.toast()).toBe(told('Hills', 'Failed'));
  stop();
  pager.close();
  library.close();
});

test('the lock is asked for no more themes than it holds, and as far as the cloud tells that', async () => {
  const { generalLock, openTheme } = await atHome();
  generalLock.themes.limits.maxThemeCount = generalLock.themes.onLock.length;
  const full = await openTheme(3);
  await full.press(set);
  await full.shows(strings('customThemeSelectThemePage.themeCountLimitTip'));
  full.close();

  generalLock.themes.limits.maxThemeCount += 1;
  const data = { themelist: generalLock.themes.rows, themeCount: null };
  faults(simulated.world).set('GENERAL_LOCK_GET_CUSTOM_THEME_INFO', { code: 0, data });
  const untold = await openTheme(3);
  await untold.press(set);
  await untold.shows(setting);
});

test('a photo becomes a theme; its damaged copy is not used again', async () => {
  const { phone } = simulated.world;
  const { generalLock, params, read, openTheme } = await atHome();
  const library = openScreen(CustomThemeStoragePage, { ...params, themes: await read() });
  await library.press(new RegExp(`^${strings('customThemeStoragePage.addTitle')}`));
  await library.press(strings('customThemeStoragePage.albumTitle'));
  await library.shows(strings('customThemeStoragePage.themeAlreadySetTitle'));
  library.close();

  const copies = () =>
    phone.files.within(folders.caches).filter((name) => name.includes('decTheme'));
  await openTheme(generalLock.themes.rows.at(-1)?.themeId ?? 0);
  await waitFor(() => expect(document.querySelector('img[src*=decTheme]')).not.toBeNull());
  expect(copies()).toHaveLength(1);
  fireEvent.error(document.querySelector('img[src*=decTheme]') ?? document.body);
  await waitFor(() => expect(copies()).toEqual([]));
});
