import type { UpgradeModuleContract } from '@platform/native/UpgradeModule';
import { openSystemPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

export const upgrades = nativeModule<UpgradeModuleContract>('UpgradeModule', (world) => ({
  /** An iPhone gets the app's number in the store, the others the address of the package. */
  upgrade: (target) =>
    openSystemPage(
      world,
      `${world.phone.facts.os === 'ios' ? 'App store' : 'Download'}: ${target}`,
    ),
}));
