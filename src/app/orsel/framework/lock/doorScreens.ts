import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';

interface DoorScreen {
  readonly screen: OverlayScreen;
  /** Its serial. */
  readonly lock: string;
  /** The `tid` of the visitor whom the screen is about: empty for nobody, nothing while it isn't known. */
  readonly tid: () => string | undefined;
}

/** One for each open screen that deals with a door. */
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

/** The screen in front deals with a door. */
export const isDoorScreenFocused = (): boolean =>
  [...doorScreens].some(({ screen }) => screen.isFocused);

/** One for each open screen that deals with a door, if only below others. */
export const openVisits = () => [...doorScreens].map(({ lock, tid }) => ({ lock, tid: tid() }));

/** Another visitor at this lock is on a screen by now. */
export const hasNextVisitor = (serial: string, former: string): boolean =>
  openVisits().some(({ lock, tid }) => lock === serial && (tid || former) !== former);

/** For what shows whatever screen the user is on: a visitor comes first. */
export const anyNonDoorScreen: OverlayScreen = {
  get isFocused() {
    return !isDoorScreenFocused();
  },
  untilUnmount: () => undefined,
};
