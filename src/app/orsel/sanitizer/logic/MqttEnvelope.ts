import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { BleConstant } from './BleConstant';

const { SANITIZER, ACCESSORY } = BleConstant.RECEIVE_MQTT_MSG_TYPE;
const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const accessoryModels: readonly unknown[] = [R_M3d, R_M3Ultra];

/**
 * An MQTT message from an accessory: either one of its own, or one that the accessory forwards from its
 * sanitizer.
 */
export type MqttEnvelope = {
  /**
   * The sender: the sanitizer's MAC address or the accessory's ID. Empty if the message doesn't contain it.
   */
  readonly deviceId: string;
} & (
  | {
      /** Which device wrote the message. In a `SanitizerMessage`, `msgType` is the channel instead. */
      readonly msgType: typeof SANITIZER;
      /** One frame, in Base64. */
      readonly data: string;
    }
  | { readonly msgType: typeof ACCESSORY; readonly data: AccessoryCommand }
);

export interface AccessoryCommand {
  /** One of the `ACCESSORY_MSG_CMD` constants of `BleConstant`. */
  readonly cmd: number;
  readonly value?: unknown;
}

/**
 * Returns undefined if the message isn't from an accessory or has unknown content. Throws if `text` isn't a
 * JSON object.
 */
export function readMqttEnvelope(text: string): MqttEnvelope | undefined {
  const { deviceModel, deviceId: sender, msgType, data } = parseJsonObject(text);
  if (!accessoryModels.includes(deviceModel)) {
    return undefined;
  }
  const deviceId = typeof sender === 'string' ? sender : '';
  if (msgType === SANITIZER && typeof data === 'string') {
    return { deviceId, msgType, data };
  }
  if (msgType === ACCESSORY && isCommand(data)) {
    return { deviceId, msgType, data };
  }
  return undefined;
}

const isCommand = (data: unknown): data is AccessoryCommand =>
  typeof data === 'object' && data !== null && 'cmd' in data && typeof data.cmd === 'number';
