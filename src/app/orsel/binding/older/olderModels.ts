/*
 * Maps each model of the older selection screen to the way it is added: hotspot, keypad, QR code
 * or Bluetooth. `SelectLockPage` calls the entry's `open` with its store's page view and the
 * profile it found, which can be undefined.
 */
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';

/** Replaces `page` with the first screen for adding a lock. */
type OpenBinding = (page: BaseComponent, deviceProfile: DeviceProfile | undefined) => void;

/**
 * The only way that refuses to open without a profile; the others pass undefined on to the next
 * screen.
 */
const openHotspotSetup: OpenBinding = (page, deviceProfile) =>
  deviceProfile ? page.replace('lockNetConfigGuide', { deviceProfile }) : showMissingProfile(page);
/**
 * `isSelectLock` means that a new lock is to be added. If the lock already has this phone's key,
 * the login then ends at a result screen instead of the lock's management.
 */
const openKeypadBinding: OpenBinding = (page, deviceProfile) =>
  page.replace('bondF8Lock', { isSelectLock: true, deviceProfile });
const openQrCodeBinding: OpenBinding = (page, deviceProfile) =>
  page.replace('bondJ2Lock', { deviceProfile });
const openBluetoothBinding: OpenBinding = (page, deviceProfile) =>
  page.replace('bondGuide', { deviceProfile });

/** Fixed list of models from before the catalogue existed. */
export const olderModels: readonly { readonly model: string; readonly open: OpenBinding }[] = [
  { model: 'L7/L7X', open: openHotspotSetup },
  { model: 'Z6R', open: openKeypadBinding },
  { model: 'U3R', open: openQrCodeBinding },
  { model: 'P1R', open: openKeypadBinding },
  { model: 'P9R', open: openQrCodeBinding },
  { model: 'J2R', open: openQrCodeBinding },
  { model: 'F8C', open: openKeypadBinding },
  { model: 'F8H', open: openKeypadBinding },
  { model: 'D9', open: openBluetoothBinding },
  { model: 'B3', open: openBluetoothBinding },
];
