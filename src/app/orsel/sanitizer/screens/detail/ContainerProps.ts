import type { Container } from '@orsel/devices/profiles/UIProfile';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

/** What each piece of a sanitizer's screen is drawn from. */
export interface ContainerProps {
  readonly store: SanitizerDetailPageStore;
  readonly container: Container;
}
