import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

/** Props of a component that renders one container of the device profile. */
export interface ContainerProps {
  readonly store: SanitizerDetailPageStore;
  readonly container: Container;
}
