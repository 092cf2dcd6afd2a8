/*
 * Turns a device row into the state for its card, by category: locks get a numeric `online`,
 * sanitizers get a readable MAC address, and for an unknown category the name is logged and the
 * state passed on unchanged.
 */
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { Log_W } from '@orsel/foundation/log/Log';
import type { DeviceRow, DeviceState } from './DeviceRow';
import type { FeaturesProfile } from './profiles/FeaturesProfile';

const { Smartlock, SmartDoor, Sanitizer } = deviceProfile.DEVICE_PROFILE.Category;

/** Returns the state for a device's card. */
export function toDeviceState(
  { categoryLvL2Name, extData: state = {} }: DeviceRow,
  features: FeaturesProfile | null,
): DeviceState {
  switch (categoryLvL2Name) {
    case Smartlock:
    case SmartDoor: {
      // Undefined for a null profile, so such a lock gets the plain 0 or 1 even if `onlineV2` is
      // set.
      const hasKeepAlive = features?.some(({ Code }) => Code === 'KeepAlive');
      const online = state.online ? 1 : 0;
      // Only `onlineV2` distinguishes sleeping locks.
      return { ...state, online: hasKeepAlive ? (state.onlineV2 ?? online) : online };
    }
    case Sanitizer:
      return { ...state, macAddr: formatMacAddress(state.macAddr) };
    default:
      Log_W('A device of an unknown category -> ', categoryLvL2Name);
      return state;
  }
}

/** Formats 001122aabbff as 00:11:22:AA:BB:FF. */
export function formatMacAddress(macAddr = ''): string {
  // `/../g` takes pairs, so an odd last character is dropped: `abc` gives `AB`. Input without a
  // pair has no match and gives ''.
  return macAddr.toUpperCase().match(/../g)?.join(':') ?? '';
}
