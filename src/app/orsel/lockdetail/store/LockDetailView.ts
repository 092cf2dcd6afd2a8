import type { LockComponent } from '@orsel/framework/lock/LockComponent';
import type { PowerSupply } from '../status/powerSupply';

/** What the lock's store asks of its screen, beside what every screen can do. */
export interface LockDetailView extends LockComponent {
  changeDeviceName(name: string): void;
  showBatteryInfoView(supply: PowerSupply): void;
  showUpdateAlert(): void;
  renderUserSetPwdPop(): void;
  renderPowerSavePop(): void;
}
