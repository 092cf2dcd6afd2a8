import { createDecipheriv, createHmac } from 'node:crypto';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { accounts } from '../../cloud/accounts/Accounts';
import { messageBroker } from '../../net/MessageBroker';
import { handleSanitizerFrame } from './handleSanitizerFrame';
import type { Sanitizer } from './Sanitizer';
import type { SanitizerLink } from './SanitizerLink';

const { ACCESSORY_MSG_CMD: say, RECEIVE_MQTT_MSG_TYPE: kind } = BleConstant;

/** How many phones manage a sanitizer through the cloud at a time. */
const MAX_PHONES = 3;
/** How old a command may be, in seconds. */
const MAX_COMMAND_AGE_S = 60;

interface Envelope {
  /** Where the phone waits for answers. */
  readonly userTopic: string;
  readonly msgType: number;
  readonly data: unknown;
  readonly sign: string;
}

/** Keeps the accessory in which the sanitizer sits on the cloud's message broker while it has a network. */
export function connectToCloud(sanitizer: Sanitizer) {
  let leave = attachToBroker(sanitizer);
  sanitizer.onChange(() => {
    const isOnline = sanitizer.accessory.cloudRecord !== undefined;
    if (isOnline === (leave !== undefined)) {
      return;
    }
    leave?.();
    leave = attachToBroker(sanitizer);
    notifyOwners(sanitizer, isOnline);
  });
}

function notifyOwners({ world, accessory, row, serial }: Sanitizer, isOnline: boolean) {
  if (accounts(world).findByDevice(serial).length === 0) {
    return;
  }
  const { devId: deviceDevId } = accessory.ids;
  const status = isOnline ? 1 : 0;
  const data = JSON.stringify({ linkSn: row.sn, linkDevId: row.devId, status, deviceDevId });
  world.phone.receiveMessage({ type: JPushType.JPUSH_SANITIZER_ATTACH_DEVICE_ONLINE_STATUS, data });
}

/** Gives the way back, or nothing when there is no connection to be had. */
function attachToBroker(sanitizer: Sanitizer): (() => void) | undefined {
  const { accessory, world, cloudLinks } = sanitizer;
  if (!accessory.cloudRecord) {
    return undefined;
  }
  const { deviceId, deviceMqttTopic } = accessory.ids;
  const broker = messageBroker(world);
  const answer = (topic: string, msgType: number, sender: string, data: unknown) => {
    const deviceModel = accessory.cloudRecord?.deviceModel;
    broker.deliver(topic, JSON.stringify({ deviceModel, deviceId: sender, msgType, data }));
  };
  const detach = broker.attach(deviceMqttTopic, deviceId, (text) => {
    const envelope: Envelope = JSON.parse(text);
    const { userTopic, msgType, data } = envelope;
    if (msgType === kind.ACCESSORY) {
      const cmd = handleManagementRequest(
        sanitizer,
        userTopic,
        (data as { cmd: number }).cmd,
        (frame) => answer(userTopic, kind.SANITIZER, sanitizer.address, frame.toString('base64')),
      );
      answer(userTopic, kind.ACCESSORY, deviceId, { cmd, value: '' });
      return;
    }
    const link = cloudLinks.get(userTopic);
    const frame = link && decryptFrame(sanitizer, envelope);
    if (frame) {
      handleSanitizerFrame(sanitizer, frame, link);
    } else {
      world.events.add({ kind: 'trouble', title: 'An accessory refuses a command' });
    }
  });
  return () => {
    detach();
    cloudLinks.clear();
  };
}

/** A phone wants to manage the sanitizer from afar, or has done with it. Gives the accessory's answer. */
function handleManagementRequest(
  { accessory, cloudLinks }: Sanitizer,
  topic: string,
  cmd: number,
  send: SanitizerLink['send'],
): number {
  if (cmd === say.APP_2_DEV_CANCEL_MANAGEMENT) {
    cloudLinks.delete(topic);
    return say.DEV_2_APP_CANCEL_SUCCESSFUL;
  }
  if (accessory.isUserLimitReached || (cloudLinks.size === MAX_PHONES && !cloudLinks.has(topic))) {
    return say.DEV_2_APP_ER_USER_LIMIT_REACHED;
  }
  cloudLinks.set(topic, { isAuthenticated: true, send, close: () => {} });
  return say.DEV_2_APP_REQUEST_SUCCESSFUL;
}

/** Nothing when it isn't under the sanitizer's own key, or has been on its way for too long. */
function decryptFrame(
  { localKey, world }: Sanitizer,
  { data, sign }: Envelope,
): Buffer | undefined {
  const sealed = Buffer.from(String(data), 'base64');
  if (createHmac('sha256', localKey).update(sealed).digest('base64') !== sign) {
    return undefined;
  }
  const cipher = createDecipheriv('aes-128-ecb', localKey, null);
  const plain = Buffer.concat([cipher.update(sealed), cipher.final()]);
  const age = world.clock.now() / 1000 - plain.readUInt32LE(plain.length - 4);
  return Math.abs(age) <= MAX_COMMAND_AGE_S ? plain.subarray(0, -4) : undefined;
}
