import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PowerSupply } from '../status/powerSupply';

/** What the lock's store asks of its screen, beside what every screen can do. */
export interface LockDetailView extends BaseComponent {
  showBatteryInfoView(supply: PowerSupply): void;
  showUpdateAlert(): void;
  renderUserSetPwdPop(): void;
  renderPowerSavePop(): void;
}
