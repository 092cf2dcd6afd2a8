import { managedLock } from '@orsel/lockchannel/BleMessageController';

/** Whether the phone is on the lock's own Wi-Fi network; otherwise it speaks to the lock over Bluetooth. */
export const isManagedOnHotspot = () =>
  managedLock().deviceProfile?.AddMethod === 'TLKeyboardSoftAP';
