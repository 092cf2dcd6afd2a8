import type { BaseComponent } from '@orsel/framework/BaseComponent';

/** What the home store needs from its screen, in addition to the methods of all screens. */
export interface HomeView extends BaseComponent {
  gotoAddDevicesPage(): void;
}
