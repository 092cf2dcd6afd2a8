// Messages between the app and the simulated phone, sent as JSON over the WebSocket
// ws://SIMULATOR/worlds/ID/phone.
//
// 1. The phone sends a `PhoneGreeting` once. The app waits for it before the first call.
// 2. The app sends a `PhoneCall`. The phone sends exactly one response for each call, in any order: a result or
// an error, with the ID of the call. Operations without a result also get a response.
// 3. The phone sends a `PhoneEvent` at any time. The app sends no response.
//
// `module` is one of the app's native modules (src/platform/native, e.g. "SystemModule") or a facility of the
// phone (facilities.types.ts, e.g. "Files"). For an unknown module or operation, the phone sends the error
// code "E_NOT_SIMULATED". When the connection ends, all pending and later calls fail.
import type { DeviceInfo } from '../device.types';
import type { LaunchProperties } from '../launchProperties.types';

/** The phone's properties, which the app needs before the first screen. */
export interface SimulatedPhone extends DeviceInfo {
  launchProperties: LaunchProperties;
  /**
   * True once after a reset of the world. The app then clears the storage and the databases that the browser
   * keeps for this world.
   */
  wiped?: boolean;
}

export interface PhoneGreeting {
  phone: SimulatedPhone;
}

export interface PhoneCall {
  id: number;
  module: string;
  operation: string;
  /** `undefined` arrives as null. */
  args: unknown[];
}

export interface PhoneResult {
  id: number;
  value?: unknown;
}

export interface PhoneCallError {
  id: number;
  /** Becomes an `Error` with this `message` and `code`, as with a native module. */
  error: { code?: string; message: string };
}

export interface PhoneEvent {
  module: string;
  event: string;
  payload?: unknown;
}

export type PhoneMessage = PhoneGreeting | PhoneResult | PhoneCallError | PhoneEvent;
