import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PowerSupply } from '../status/powerSupply';

/** The lock's screen. Each of these methods opens a popup. */
export interface LockDetailView extends BaseComponent {
  showBatteryInfoView(supply: PowerSupply): void;
  showUpdateAlert(): void;
  renderUserSetPwdPop(): void;
  renderPowerSavePop(): void;
}
