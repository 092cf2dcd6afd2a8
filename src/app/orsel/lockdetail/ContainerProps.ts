import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { LockDetailPageStore } from './LockDetailPageStore';

/** Props of a container, which is a section of the lock's screen. The UI profile defines the containers. */
export interface ContainerProps {
  readonly store: LockDetailPageStore;
  readonly container: Container;
}
