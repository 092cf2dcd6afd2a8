import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';

interface Door {
  readonly screen: OverlayScreen;
  /** Its serial. */
  readonly lock: string;
}

/** One for each open screen that deals with a door. */
const doors = observable.set<Door>([], { deep: false });

export function enterDoor(screen: OverlayScreen, lock: string): void {
  const door = { screen, lock };
  runInAction(() => doors.add(door));
  screen.untilUnmount(() => runInAction(() => void doors.delete(door)));
}

/** The screen in front deals with a door. */
export const isAtDoor = (): boolean => [...doors].some(({ screen }) => screen.isInFront);

/** The locks whose doors have an open screen, if only below others. */
export const openDoors = (): readonly string[] => [...doors].map(({ lock }) => lock);

/** For what shows whatever screen the user is on: a visitor comes first. */
export const afterVisitors: OverlayScreen = {
  get isInFront() {
    return !isAtDoor();
  },
  untilUnmount: () => undefined,
};
