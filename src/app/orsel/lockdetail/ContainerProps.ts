/*
 * Props that hand a lock detail container its page's store and configuration.
 */
import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { LockDetailPageStore } from './LockDetailPageStore';

export interface ContainerProps {
  readonly store: LockDetailPageStore;
  readonly container: Container;
}
