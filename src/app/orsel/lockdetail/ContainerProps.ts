import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { LockDetailPageStore } from './LockDetailPageStore';

/** What each piece of the lock's screen is drawn from. */
export interface ContainerProps {
  readonly store: LockDetailPageStore;
  readonly container: Container;
}
