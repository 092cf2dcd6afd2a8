import type { LockComponent } from '@orsel/framework/lock/LockComponent';

/** What the home's store asks of its screen, beside what every screen can do. */
export interface HomeView extends LockComponent {
  /** Shows the menu for adding a device. */
  gotoAddDevicesPage(): void;
}
