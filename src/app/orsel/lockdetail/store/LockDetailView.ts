import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PowerSupply } from '../status/powerSupply';

/** The part of `LockDetailPage` that its store uses. */
export interface LockDetailView extends BaseComponent {
  showBatteryInfoView(supply: PowerSupply): void;
  showUpdateAlert(): void;
  renderUserSetPwdPop(): void;
  renderPowerSavePop(): void;
}
