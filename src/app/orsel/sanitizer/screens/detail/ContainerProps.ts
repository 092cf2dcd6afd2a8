import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

/**
 * Props of the components on the detail screen. Each component renders one container of the device profile.
 */
export interface ContainerProps {
  readonly store: SanitizerDetailPageStore;
  readonly container: Container;
}
