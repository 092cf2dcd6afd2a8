import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { LockDetailPageStore } from './LockDetailPageStore';

/** Props of all containers on the lock's screen. */
export interface ContainerProps {
  readonly store: LockDetailPageStore;
  readonly container: Container;
}
