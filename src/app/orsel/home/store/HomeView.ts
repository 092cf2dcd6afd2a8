import type { BaseComponent } from '@orsel/framework/BaseComponent';

/** What the home's store asks of its screen, beside what every screen can do. */
export interface HomeView extends BaseComponent {
  /** Shows the menu for adding a device. */
  gotoAddDevicesPage(): void;
}
