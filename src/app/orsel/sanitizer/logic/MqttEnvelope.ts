import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { BleConstant } from './BleConstant';

const { SANITIZER, ACCESSORY } = BleConstant.RECEIVE_MQTT_MSG_TYPE;
const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const accessoryModels: readonly unknown[] = [R_M3d, R_M3Ultra];

/** What an accessory passes on of its sanitizer, or says itself. */
export type MqttEnvelope = {
  /** The sender: the sanitizer's address or the accessory's id; empty when it isn't told. */
  readonly deviceId: string;
} & (
  | { readonly msgType: typeof SANITIZER /** One frame, in Base64. */; readonly data: string }
  | { readonly msgType: typeof ACCESSORY; readonly data: AccessoryCommand }
);

export interface AccessoryCommand {
  /** An `ACCESSORY_MSG_CMD` of BleConstant. */
  readonly cmd: number;
  readonly value?: unknown;
}

/** Nothing for what is no accessory's message. Fails when the text is no JSON record. */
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
