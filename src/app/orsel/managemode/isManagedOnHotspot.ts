import { managedLock } from '@orsel/lockchannel/BleMessageController';

/** True if the phone manages the lock over the lock's hotspot, false if over Bluetooth. */
export const isManagedOnHotspot = () =>
  managedLock().deviceProfile?.AddMethod === 'TLKeyboardSoftAP';
