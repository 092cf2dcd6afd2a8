import { createDecipheriv, createHmac } from 'node:crypto';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { accounts } from '../../cloud/accounts/Accounts';
import { messageBroker } from '../../net/MessageBroker';
import { handleSanitizerFrame } from './handleSanitizerFrame';
import type { Sanitizer } from './Sanitizer';
import type { SanitizerLink } from './SanitizerLink';

const { ACCESSORY_MSG_CMD: accessoryCommand, RECEIVE_MQTT_MSG_TYPE: messageType } = BleConstant;

/** How many phones can manage a sanitizer through the cloud at the same time. */
const MAX_PHONES = 3;
/** The accessory rejects older commands, to prevent replay. */
const MAX_COMMAND_AGE_S = 60;

interface Envelope {
  /** The MQTT topic on which the phone receives answers. */
  readonly userTopic: string;
  readonly msgType: number;
  readonly data: unknown;
  readonly sign: string;
}

/** Connects the sanitizer's accessory to the cloud's message broker whenever the accessory is online. */
export function connectToCloud(sanitizer: Sanitizer) {
  let disconnect = attachToBroker(sanitizer);
  sanitizer.onChange(() => {
    const isOnline = sanitizer.accessory.cloudRecord !== undefined;
    if (isOnline === (disconnect !== undefined)) {
      return;
    }
    disconnect?.();
    disconnect = attachToBroker(sanitizer);
    notifyOwners(sanitizer, isOnline);
  });
}

function notifyOwners({ world, accessory, row, serial }: Sanitizer, isOnline: boolean) {
  if (accounts(world).findByDevice(serial).length === 0) {
    return;
  }
  // `link…` identifies the sanitizer, `device…` the accessory.
  const { devId: deviceDevId } = accessory.ids;
  const status = isOnline ? 1 : 0;
  const data = JSON.stringify({ linkSn: row.sn, linkDevId: row.devId, status, deviceDevId });
  world.phone.receiveMessage({ type: JPushType.JPUSH_SANITIZER_ATTACH_DEVICE_ONLINE_STATUS, data });
}

/** Returns a function that disconnects, or undefined if the accessory is offline. */
function attachToBroker(sanitizer: Sanitizer): (() => void) | undefined {
  const { accessory, world, cloudLinks } = sanitizer;
  if (!accessory.cloudRecord) {
    return undefined;
  }
  const { deviceId, deviceMqttTopic } = accessory.ids;
  const broker = messageBroker(world);
  const sendAnswer = (topic: string, msgType: number, sender: string, data: unknown) => {
    const deviceModel = accessory.cloudRecord?.deviceModel;
    broker.deliver(topic, JSON.stringify({ deviceModel, deviceId: sender, msgType, data }));
  };
  const detach = broker.attach(deviceMqttTopic, deviceId, (text) => {
    const envelope: Envelope = JSON.parse(text);
    const { userTopic, msgType, data } = envelope;
    if (msgType === messageType.ACCESSORY) {
      const cmd = handleManagementRequest(
        sanitizer,
        userTopic,
        (data as { cmd: number }).cmd,
        (frame) =>
          sendAnswer(userTopic, messageType.SANITIZER, sanitizer.address, frame.toString('base64')),
      );
      sendAnswer(userTopic, messageType.ACCESSORY, deviceId, { cmd, value: '' });
      return;
    }
    const link = cloudLinks.get(userTopic);
    const frame = link && decryptFrame(sanitizer, envelope);
    if (frame) {
      handleSanitizerFrame(sanitizer, frame, link);
    } else {
      world.events.add({ kind: 'trouble', title: 'Unexpected command to an accessory' });
    }
  });
  return () => {
    detach();
    cloudLinks.clear();
  };
}

/** Starts or ends remote management for a phone. Returns the command code of the accessory's answer. */
function handleManagementRequest(
  { accessory, cloudLinks }: Sanitizer,
  topic: string,
  cmd: number,
  send: SanitizerLink['send'],
): number {
  if (cmd === accessoryCommand.APP_2_DEV_CANCEL_MANAGEMENT) {
    cloudLinks.delete(topic);
    return accessoryCommand.DEV_2_APP_CANCEL_SUCCESSFUL;
  }
  if (accessory.isUserLimitReached || (cloudLinks.size === MAX_PHONES && !cloudLinks.has(topic))) {
    return accessoryCommand.DEV_2_APP_ER_USER_LIMIT_REACHED;
  }
  cloudLinks.set(topic, { isAuthenticated: true, send, close: () => {} });
  return accessoryCommand.DEV_2_APP_REQUEST_SUCCESSFUL;
}

/**
 * Returns the decrypted command without the time at its end, which is in seconds. Returns undefined if the
 * signature is invalid or the command is too old.
 */
function decryptFrame(
  { localKey, world }: Sanitizer,
  { data, sign }: Envelope,
): Buffer | undefined {
  const encrypted = Buffer.from(String(data), 'base64');
  if (createHmac('sha256', localKey).update(encrypted).digest('base64') !== sign) {
    return undefined;
  }
  const cipher = createDecipheriv('aes-128-ecb', localKey, null);
  const decrypted = Buffer.concat([cipher.update(encrypted), cipher.final()]);
  const age = world.clock.now() / 1000 - decrypted.readUInt32LE(decrypted.length - 4);
  return Math.abs(age) <= MAX_COMMAND_AGE_S ? decrypted.subarray(0, -4) : undefined;
}
