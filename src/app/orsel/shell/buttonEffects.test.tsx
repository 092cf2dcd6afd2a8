/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { AboutUsPage } from '@orsel/account/about/AboutUsPage';
import { MineInfoPage } from '@orsel/account/profile/MineInfoPage';
import { fetchAppUser } from '@orsel/framework/lock/appUser';
import type { ScreenProps } from '@orsel/framework/routes';
import { CardHomePage } from '@orsel/home/CardHomePage';
import { CardMinePage } from '@orsel/home/mine/CardMinePage';
import { LockDetailPage } from '@orsel/lockdetail/LockDetailPage';
import { UserListPage } from '@orsel/lockusers/list/UserListPage';
import { UserDetailPage } from '@orsel/lockusers/user/UserDetailPage';
import { CardManageHomePage } from '@orsel/managemode/home/CardManageHomePage';
import { LMSelectAddCardKeyPage } from '@orsel/managemode/keys/choice/LMSelectAddCardKeyPage';
import { SelectUserPage } from '@orsel/managemode/keys/phone/SelectUserPage';
import { LMLockSettingPage } from '@orsel/managemode/settings/LMLockSettingPage';
import { LMLockSoundSettingPage } from '@orsel/managemode/settings/LMLockSoundSettingPage';
import { SanitizerInfoPage } from '@orsel/sanitizer/screens/information/SanitizerInfoPage';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { simulatedWorld } from '@simulator/testing';
import type { World } from '@simulator/world/World';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import type { ComponentType } from 'react';

const simulated = simulatedWorld();

const withLock = async (world: World) => ({ lockInfo: (await signInWithLock(world)).card });

/** Screens with buttons that open other screens, and functions that return their route parameters. */
const menus: [Screen: unknown, prepare: (world: World) => Promise<object>][] = [
  [CardHomePage, withLock],
  [CardMinePage, withLock],
  [AboutUsPage, async (world) => ({ ...(await withLock(world)), hasNewVersion: false })],
  [MineInfoPage, withLock],
  [LockDetailPage, withLock],
  [UserListPage, withLock],
  [
    UserDetailPage,
    async (world) => {
      const { card } = await signInWithLock(world);
      const { data: userInfo } = await fetchAppUser(card);
      return { lockInfo: card, userInfo };
    },
  ],
  [CardManageHomePage, (world) => enterManagementMode(world, { model: 'Z6R' })],
  [LMLockSettingPage, (world) => enterManagementMode(world, { model: 'Z6R' })],
  [LMLockSoundSettingPage, (world) => enterManagementMode(world, { model: 'Z6R' })],
  [LMSelectAddCardKeyPage, (world) => enterManagementMode(world, { model: 'Z6R' })],
  [SelectUserPage, (world) => enterManagementMode(world, { model: 'Z6R' })],
  [
    SanitizerInfoPage,
    async (world) => {
      const { card: deviceInfo, profile: deviceProfile } = await signInWithSanitizer(world);
      return { deviceInfo, deviceProfile, hasNewVersion: () => false };
    },
  ],
];

const pressables = () =>
  ['button', 'link', 'switch', 'tab']
    .flatMap((role) => screen.queryAllByRole(role))
    .filter((one) => one.getAttribute('aria-disabled') !== 'true');

/** Waits until the screen has stopped changing, so that the next change is the effect of a press. */
async function waitUntilIdle() {
  let previous = '';
  let unchangedChecks = 0;
  await waitFor(() => {
    const now = document.body.innerHTML;
    unchangedChecks = now === previous ? unchangedChecks + 1 : 0;
    previous = now;
    expect(unchangedChecks).toBeGreaterThan(3);
  });
}

const namesOf = (elements: readonly HTMLElement[]) =>
  elements.map((one) => one.getAttribute('aria-label') ?? one.textContent ?? '');

/** The rest of the screen is ignored, because it can also change without a press. */
const affectedHtml = (pressed: HTMLElement) =>
  [pressed, ...['dialog', 'status', 'progressbar'].flatMap((role) => screen.queryAllByRole(role))]
    .map((one) => one.outerHTML)
    .join();

test.each(menus)('%p: each button has an effect', async (Screen, prepare) => {
  const params = await prepare(simulated.world);
  const open = async () => {
    const opened = openScreen(Screen as ComponentType<ScreenProps>, params);
    await waitFor(() => expect(pressables()).not.toHaveLength(0));
    await waitUntilIdle();
    return opened;
  };
  let page = await open();
  const names = namesOf(pressables());

  async function pressHasEffect(index: number): Promise<boolean> {
    await waitFor(() => expect(pressables().length).toBeGreaterThan(index));
    const { navigationCalls } = page;
    const callCountBefore = navigationCalls.length;
    const pressed = pressables()[index] as HTMLElement;
    const before = affectedHtml(pressed);
    let hasCausedEvent = false;
    // Requests to the cloud don't count, because they also happen without a press.
    const stop = simulated.world.events.listen(({ kind }) => {
      hasCausedEvent ||= kind !== 'call';
    });
    fireEvent.click(pressed);
    const hasChanged = () => affectedHtml(pressed) !== before;
    const effect = waitFor(() =>
      expect(navigationCalls.length > callCountBefore || hasCausedEvent || hasChanged()).toBe(true),
    );
    const hasWorked = await effect.then(
      () => true,
      () => false,
    );
    stop();
    if (hasChanged()) {
      page.unmount();
      page = await open();
    }
    return hasWorked;
  }

  const withoutEffect: string[] = [];
  for (const [index, name] of names.entries()) {
    if (!(await pressHasEffect(index))) {
      withoutEffect.push(name);
    }
  }
  expect(withoutEffect).toEqual([]);
});
