import { nativeModule } from '../nativeModule';

export interface UpgradeModuleContract {
  /** Android only. Downloads and installs the package. The user can cancel if `cancellable` is true. */
  upgrade(packageUrl: string, cancellable: boolean): void;
  /** iOS only. Opens the app's page in the App Store. */
  upgrade(storeId: string): void;
}

export interface UpgradeModuleEvents {
  /** Android only. The download must start again: the app then calls `upgrade` with the same arguments. */
  RE_DOWNLOAD: unknown;
}

export const UpgradeModule = nativeModule<UpgradeModuleContract, UpgradeModuleEvents>(
  'UpgradeModule',
);
