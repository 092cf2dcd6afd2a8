/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

const lockInfo = async (world: World) => ({ lockInfo: (await signInWithLock(world)).card });

/** Screens that lead on, with what they are opened with. */
const menus: [Screen: unknown, prepare: (world: World) => Promise<object>][] = [
  [CardHomePage, lockInfo],
  [CardMinePage, lockInfo],
  [AboutUsPage, async (world) => ({ ...(await lockInfo(world)), hasNewVersion: false })],
  [MineInfoPage, lockInfo],
  [LockDetailPage, lockInfo],
  [UserListPage, lockInfo],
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

/** All that was on its way has come, so that what changes next comes from a press. */
async function rest() {
  let seen = '';
  let looks = 0;
  await waitFor(() => {
    const now = document.body.innerHTML;
    looks = now === seen ? looks + 1 : 0;
    seen = now;
    expect(looks).toBeGreaterThan(3);
  });
}

const namesOf = (elements: readonly HTMLElement[]) =>
  elements.map((one) => one.getAttribute('aria-label') ?? one.textContent ?? '');

/** What a press can change: itself, and what lies over the screen. The rest may change unasked. */
const answersTo = (pressed: HTMLElement) =>
  [pressed, ...['dialog', 'status', 'progressbar'].flatMap((role) => screen.queryAllByRole(role))]
    .map((one) => one.outerHTML)
    .join();

test.each(menus)(
  '%p: each press leads somewhere, asks or tells something',
  async (Screen, prepare) => {
    const params = await prepare(simulated.world);
    const open = async () => {
      const opened = openScreen(Screen as ComponentType<ScreenProps>, params);
      await waitFor(() => expect(pressables()).not.toHaveLength(0));
      await rest();
      return opened;
    };
    let page = await open();
    const names = namesOf(pressables());

    /** Presses what stands at this place. Where something lies over the screen then, it is opened anew. */
    async function hasEffect(place: number): Promise<boolean> {
      await waitFor(() => expect(pressables().length).toBeGreaterThan(place));
      const { steps } = page;
      const stepsBefore = steps.length;
      const pressed = pressables()[place] as HTMLElement;
      const before = answersTo(pressed);
      let hasLeftApp = false;
      const stop = simulated.world.events.listen(({ kind }) => {
        hasLeftApp ||= kind !== 'call';
      });
      fireEvent.click(pressed);
      const hasChanged = () => answersTo(pressed) !== before;
      const effect = waitFor(() =>
        expect(steps.length > stepsBefore || hasLeftApp || hasChanged()).toBe(true),
      );
      const isThere = await effect.then(
        () => true,
        () => false,
      );
      stop();
      if (hasChanged()) {
        page.close();
        page = await open();
      }
      return isThere;
    }

    const dead: string[] = [];
    for (const [place, name] of names.entries()) {
      if (!(await hasEffect(place))) {
        dead.push(name);
      }
    }
    expect(dead).toEqual([]);
  },
);
