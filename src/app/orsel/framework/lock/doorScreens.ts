import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';

interface DoorScreen {
  readonly screen: OverlayScreen;
  /** Serial number. */
  readonly lock: string;
  /**
   * The ID of the visit on the screen (`tid` in the cloud). Empty if nobody is waiting. Undefined until the
   * screen knows whether there is a visitor.
   */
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
  screen.untilUnmount(() => runInAction(() => void doorScreens.delete(door)));
}

/** True if the visible screen shows a door. */
export const isDoorScreenFocused = (): boolean =>
  [...doorScreens].some(({ screen }) => screen.isFocused);

/** The visits on all open screens, including covered ones. `lock`: serial number. */
export const getOpenVisits = () => [...doorScreens].map(({ lock, tid }) => ({ lock, tid: tid() }));

/**
 * True if an open screen shows a visitor at this lock other than the visit `previousTid`. Screens without a
 * known visit don't count.
 */
export const hasNextVisitor = (serial: string, previousTid: string): boolean =>
  getOpenVisits().some(({ lock, tid }) => lock === serial && !!tid && tid !== previousTid);

/** Lets popups and banners show on any screen except those with a door. */
export const anyNonDoorScreen: OverlayScreen = {
  get isFocused() {
    return !isDoorScreenFocused();
  },
  untilUnmount: () => undefined,
};
