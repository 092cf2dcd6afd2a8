import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';

interface DoorScreen {
  readonly screen: OverlayScreen;
  /** Serial number. */
  readonly lock: string;
  /** ID of the visit on the screen. Empty if there is no visitor, undefined if that isn't known yet. */
  readonly tid: () => string | undefined;
}

/** The open screens that show a door or a visitor. */
const doorScreens = observable.set<DoorScreen>([], { deep: false });

export function registerDoorScreen(
  screen: OverlayScreen,
  lock: string,
  tid: DoorScreen['tid'] = () => undefined,
): void {
  const door = { screen, lock, tid };
  runInAction(() => doorScreens.add(door));
  screen.addCleanup(() => runInAction(() => void doorScreens.delete(door)));
}

export const isDoorScreenFocused = (): boolean =>
  [...doorScreens].some(({ screen }) => screen.isFocused);

/** The visits on all open screens, including covered ones. `lock`: serial number. */
export const getOpenVisits = () => [...doorScreens].map(({ lock, tid }) => ({ lock, tid: tid() }));

/** True if an open screen shows another visitor at this lock. */
export const hasNextVisitor = (serial: string, previousTid: string): boolean =>
  getOpenVisits().some(({ lock, tid }) => lock === serial && !!tid && tid !== previousTid);

/** Stands for all screens without a door. Popups and banners that belong to it are visible on any of them. */
export const anyNonDoorScreen: OverlayScreen = {
  get isFocused() {
    return !isDoorScreenFocused();
  },
  addCleanup: () => undefined,
};
