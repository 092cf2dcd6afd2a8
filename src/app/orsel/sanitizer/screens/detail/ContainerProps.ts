import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

export interface ContainerProps {
  readonly store: SanitizerDetailPageStore;
  readonly container: Container;
}
