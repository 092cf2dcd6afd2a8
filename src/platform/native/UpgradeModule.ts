import { nativeModule } from '../nativeModule';

export interface UpgradeModuleContract {
  /** Android: downloads the package and installs it; the person may cancel when told so. */
  upgrade(packageUrl: string, cancellable: boolean): void;
  /** iOS: opens the app's page in the store. */
  upgrade(storeId: string): void;
}

export interface UpgradeModuleEvents {
  /** The download has to be started again. Android. */
  RE_DOWNLOAD: unknown;
}

export const UpgradeModule = nativeModule<UpgradeModuleContract, UpgradeModuleEvents>(
  'UpgradeModule',
);
