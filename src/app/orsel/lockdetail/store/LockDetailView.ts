import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PowerSupply } from '../status/powerSupply';

/** The screen's methods that only the lock's store calls. */
export interface LockDetailView extends BaseComponent {
  showBatteryInfoView(supply: PowerSupply): void;
  showUpdateAlert(): void;
  renderUserSetPwdPop(): void;
  renderPowerSavePop(): void;
}
