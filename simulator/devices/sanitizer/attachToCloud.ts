import { createDecipheriv, createHmac } from 'node:crypto';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { messageBroker } from '../../net/MessageBroker';
import { hear } from './hear';
import type { Sanitizer } from './Sanitizer';

const { ACCESSORY_MSG_CMD: say, RECEIVE_MQTT_MSG_TYPE: kind } = BleConstant;

/** How many phones manage a sanitizer through the cloud at a time. */
const MOST_PHONES = 3;
/** How old a command may be, in seconds. */
const LONGEST_WAY = 60;

interface Envelope {
  /** Where the phone waits for answers. */
  readonly userTopic: string;
  readonly msgType: number;
  readonly data: unknown;
  readonly sign: string;
}

/** Puts the accessory in which the sanitizer sits on the cloud's message broker. */
export function attachToCloud(sanitizer: Sanitizer) {
  const { accessory, world } = sanitizer;
  const { deviceMqttTopic, deviceId, deviceModel } = accessory ?? {};
  if (!deviceMqttTopic || !deviceId) {
    return;
  }
  const broker = messageBroker(world);
  const phones = new Set<string>();

  function answer(topic: string, msgType: number, sender: string, data: unknown) {
    broker.deliver(topic, JSON.stringify({ deviceModel, deviceId: sender, msgType, data }));
  }

  function manage(topic: string, cmd: number): number {
    if (cmd === say.APP_2_DEV_CANCEL_MANAGEMENT) {
      phones.delete(topic);
      return say.DEV_2_APP_CANCEL_SUCCESSFUL;
    }
    if (phones.size === MOST_PHONES && !phones.has(topic)) {
      return say.DEV_2_APP_ER_USER_LIMIT_REACHED;
    }
    phones.add(topic);
    return say.DEV_2_APP_REQUEST_SUCCESSFUL;
  }

  broker.attach(deviceMqttTopic, deviceId, (text) => {
    const envelope: Envelope = JSON.parse(text);
    const { userTopic, msgType, data } = envelope;
    if (msgType === kind.ACCESSORY) {
      const cmd = manage(userTopic, (data as { cmd: number }).cmd);
      answer(userTopic, kind.ACCESSORY, deviceId, { cmd, value: '' });
      return;
    }
    const frame = phones.has(userTopic) && openFrame(sanitizer, envelope);
    if (!frame) {
      world.events.add({ kind: 'trouble', title: 'An accessory refuses a command' });
      return;
    }
    hear(sanitizer, frame, {
      isProven: true,
      send: (reply) =>
        answer(userTopic, kind.SANITIZER, sanitizer.address, reply.toString('base64')),
    });
  });
}

/** Nothing when it isn't under the sanitizer's own key, or has been on its way for too long. */
function openFrame({ localKey, world }: Sanitizer, { data, sign }: Envelope): Buffer | undefined {
  const sealed = Buffer.from(String(data), 'base64');
  if (createHmac('sha256', localKey).update(sealed).digest('base64') !== sign) {
    return undefined;
  }
  const cipher = createDecipheriv('aes-128-ecb', localKey, null);
  const plain = Buffer.concat([cipher.update(sealed), cipher.final()]);
  const age = world.clock.now() / 1000 - plain.readUInt32LE(plain.length - 4);
  return Math.abs(age) <= LONGEST_WAY ? plain.subarray(0, -4) : undefined;
}
