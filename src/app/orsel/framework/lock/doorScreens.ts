import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';

interface Door {
  readonly screen: OverlayScreen;
  /** Its serial. */
  readonly lock: string;
  /** The `tid` of the visitor whom the screen is about: empty for nobody, nothing while it isn't known. */
  readonly tid: () => string | undefined;
}

/** One for each open screen that deals with a door. */
const doors = observable.set<Door>([], { deep: false });

export function enterDoor(
  screen: OverlayScreen,
  lock: string,
  tid: Door['tid'] = () => undefined,
): void {
  const door = { screen, lock, tid };
  runInAction(() => doors.add(door));
  screen.untilUnmount(() => runInAction(() => void doors.delete(door)));
}

/** The screen in front deals with a door. */
export const isAtDoor = (): boolean => [...doors].some(({ screen }) => screen.isInFront);

/** One for each open screen that deals with a door, if only below others. */
export const openVisits = () => [...doors].map(({ lock, tid }) => ({ lock, tid: tid() }));

/** Another visitor at this lock is on a screen by now. */
export const hasNextVisitor = (serial: string, former: string): boolean =>
  openVisits().some(({ lock, tid }) => lock === serial && (tid || former) !== former);

/** For what shows whatever screen the user is on: a visitor comes first. */
export const afterVisitors: OverlayScreen = {
  get isInFront() {
    return !isAtDoor();
  },
  untilUnmount: () => undefined,
};
