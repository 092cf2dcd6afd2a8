import type { UpgradeModuleContract } from '@platform/native/UpgradeModule';
import { openSystemPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

export const upgrades = nativeModule<UpgradeModuleContract>('UpgradeModule', (world) => ({
  /** `target` is the app's ID in the App Store on an iPhone, and the URL of the package on Android. */
  upgrade: (target) =>
    openSystemPage(
      world,
      `${world.phone.properties.os === 'ios' ? 'App store' : 'Download'}: ${target}`,
    ),
}));
