import type { BaseComponent } from '@orsel/framework/BaseComponent';

/** The screen's methods that only the home store calls. */
export interface HomeView extends BaseComponent {
  /** Shows the menu for adding a device. */
  gotoAddDevicesPage(): void;
}
