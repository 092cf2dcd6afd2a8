import { hexToBytes } from '@noble/hashes/utils.js';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_D } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { aes } from '@orsel/foundation/utils/aes';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { hmac } from '@orsel/foundation/utils/hmac';
import { serverTime } from '@platform/serverTime';
import { BleConstant } from './BleConstant';
import { BleService } from './BleService';
import type { AccessoryCommand } from './MqttEnvelope';
import { MqttService } from './MqttService';
import { sanitizerManagement } from './SanitizerManagement';
import { sanitizerMessages } from './SanitizerMessageController';

// Sends commands to the managed sanitizer. A promise resolves when the command has been sent; the answer
// arrives as an event. Through the cloud, all messages go to the sanitizer's accessory, which forwards
// those for the sanitizer.

const { SANITIZER, ACCESSORY } = BleConstant.RECEIVE_MQTT_MSG_TYPE;

type Bytes = ArrayLike<number>;

export function sendMsg(cmd: number, payload: Bytes = []): Promise<unknown> {
  return sanitizerManagement.canUseBle
    ? sendBleData(cmd, payload)
    : sendMqttDataToSanitizer(cmd, payload);
}

export function sendBleData(cmd: number, payload: Bytes = []): Promise<unknown> {
  return BleService.getInstance().sendData(createFrame(cmd, payload));
}

/**
 * Resolves to false if the sanitizer has no accessory that is online, or if the phone isn't connected to the
 * MQTT broker.
 */
export async function sendMqttDataToSanitizer(cmd: number, payload: Bytes = []): Promise<boolean> {
  const card = getManagedSanitizer();
  const key = await sanitizerManagement.getLocalAuthKey(card);
  if (card !== sanitizerManagement.deviceInfo) {
    throw new Error('The user left the sanitizer before the command was sent');
  }
  // Prevents replay attacks.
  const time = hexUtils.Int2Bytes(serverTime() / 1000, 4);
  const plain = hexUtils.bytes2HexString([...createFrame(cmd, payload), ...time]);
  const data = aes.encryptWithPkcs7(key, plain);
  const cipher = hexUtils.bytes2HexString(base64ToArrayBuffer(data));
  sanitizerManagement.messageCount += 1;
  return publish(card, {
    data,
    sign: arrayBufferToBase64(hexToBytes(hmac.hmacSHA256(cipher, key))),
    moc: sanitizerManagement.messageCount,
    msgType: SANITIZER,
  });
}

/** Sends synchronously, because the caller may call `clearCache` next, which resets the managed sanitizer. */
export function sendMqttDataToAccessory(command: AccessoryCommand): boolean {
  return publish(getManagedSanitizer(), { data: command, sign: '', moc: 0, msgType: ACCESSORY });
}

interface MessageContent {
  readonly data: string | AccessoryCommand;
  /** Signature of `data`. Empty for commands to the accessory. */
  readonly sign: string;
  /** Counts the frames to the sanitizer. 0 for commands to the accessory. */
  readonly moc: number;
  /** The recipient: `SANITIZER` or `ACCESSORY`. */
  readonly msgType: number;
}

function publish(card: CardDeviceInfoModel, content: MessageContent): boolean {
  const config = Config.getInstance();
  const topic = card.getAttachMqttP2PTopic(config.getMqttGroup());
  if (!topic) {
    // The sanitizer has no accessory that is online.
    return false;
  }
  const { msgType, moc } = content;
  Log_D('to the accessory, topic -> ', topic, 'msgType -> ', msgType, 'moc -> ', moc);
  const envelope = { userTopic: config.getMqttUserTopic(), ...content, v: 1 };
  return MqttService.getInstance().publish(topic, 0, JSON.stringify(envelope));
}

const createFrame = (cmd: number, payload: Bytes) =>
  sanitizerMessages().prepareNormalSendData(cmd, payload);

function getManagedSanitizer(): CardDeviceInfoModel {
  const { deviceInfo } = sanitizerManagement;
  if (!deviceInfo) {
    throw new Error('No sanitizer is managed');
  }
  return deviceInfo;
}
