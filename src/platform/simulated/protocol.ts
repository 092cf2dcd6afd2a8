// What the app and the simulated phone say to each other over the WebSocket
// ws://SIMULATOR/worlds/ID/phone. Every message is one JSON text; types only, shared by both ends.
//
// 1. The phone speaks first and once: a PhoneGreeting. The app asks nothing before it has come.
// 2. The app calls with a PhoneCall. The phone answers each call exactly once, in any order, with a
//    PhoneResult or a PhoneRefusal under the call's id. An operation that gives nothing is answered
//    too, without a value.
// 3. The phone tells a PhoneEvent whenever it likes. Nobody answers it.
//
// `module` is one of the app's own native modules ("SystemModule", …: src/platform/native) or a
// facility of the phone itself ("Files", …: ./facilities.types). A module or an operation that
// the phone doesn't have is refused with the code "E_NOT_SIMULATED".
// When the connection ends, every open call fails in the app, and so does every later one.
import type { DeviceInfo } from '../device.types';
import type { LaunchProperties } from '../launchProperties.types';

/** All that the app asks of its phone at once, before the first screen. */
export interface SimulatedPhone extends DeviceInfo {
  launchProperties: LaunchProperties;
  /**
   * Told once after somebody has reset the world: the phone is new, so whatever the browser keeps
   * of this world (storage, databases) has to go before the app starts.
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
  /** As the app gave them; `undefined` arrives as null. */
  args: unknown[];
}

export interface PhoneResult {
  id: number;
  value?: unknown;
}

export interface PhoneRefusal {
  id: number;
  /** Becomes an Error with this message and `code`, as a native module's rejection does. */
  error: { code?: string; message: string };
}

export interface PhoneEvent {
  module: string;
  event: string;
  payload?: unknown;
}

export type PhoneMessage = PhoneGreeting | PhoneResult | PhoneRefusal | PhoneEvent;
