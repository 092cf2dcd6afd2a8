import { hmac } from '@noble/hashes/hmac.js';
import { sha1 } from '@noble/hashes/legacy.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import type { MessagingService } from '@orsel/cloud/account/Messaging';
import { connections } from '@orsel/foundation/constants/connections';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import { mqttClientId } from '@orsel/foundation/session/mqttAddress';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { settings } from '@orsel/foundation/settings';
import { arrayBufferToBase64 } from '@orsel/foundation/utils/base64';
import { MqttClient } from './MqttClient';
import { readMqttEnvelope } from './MqttEnvelope';
import { sanitizerManagement } from './SanitizerManagement';
import { sanitizerMessages } from './SanitizerMessageController';

const { CONNECT_SUCCESS, CONNECT_FAILURE } = connections.MQTT_CONNECT_STATE;

const disconnectFromBroker = () => MqttService.getInstance().disconnect();

/** The app's connection to the cloud's MQTT broker. Sanitizers are managed remotely through it. */
export class MqttService implements MessagingService {
  private static instance?: MqttService;

  private readonly client = new MqttClient();
  private isInit = false;

  static getInstance(): MqttService {
    MqttService.instance ??= new MqttService();
    return MqttService.instance;
  }

  init(): void {
    if (this.isInit) {
      return;
    }
    this.isInit = true;
    this.client.addOnMessageArrived(handleReceiveMessage);
    this.client.addOnConnectionStatus(handleConnectStatus);
    Log('Central MqttService init ....');
  }

  /**
   * Emits EVENT_TYPE_ON_MQTT_CONNECT_STATE when the connection opens or is lost, but not if the broker
   * refuses it.
   */
  connect(info: MqttInfo): void {
    // Otherwise the next user would send and receive messages with this user's login.
    onNextSignOut(disconnectFromBroker);
    const { deviceAccessKeyId, deviceAccessKeySecret, mqttInstanceId, mqttEndPoint, mqttPort } =
      info;
    const clientId = mqttClientId(info.mqttGroup, info.deviceId);
    const signature = hmac(sha1, utf8ToBytes(deviceAccessKeySecret), utf8ToBytes(clientId));
    this.client.connect({
      host: mqttEndPoint,
      port: mqttPort,
      clientId,
      userName: `DeviceCredential|${deviceAccessKeyId}|${mqttInstanceId}`,
      password: arrayBufferToBase64(signature),
      isSecure: settings.messageBrokerHasTls,
    });
  }

  disconnect(): void {
    this.client.disconnect();
  }

  /** Returns false if there is no connection. True doesn't guarantee delivery. */
  publish(topic: string, qos: 0 | 1 | 2, text: string): boolean {
    const isSent = this.client.publish(topic, qos, text);
    if (!isSent) {
      Log_W('publish MQTT 未连接');
    }
    return isSent;
  }

  isConnect(): boolean {
    return this.client.isConnected();
  }
}

function handleReceiveMessage(topic: string, text: string) {
  try {
    const envelope = readMqttEnvelope(text);
    if (envelope) {
      sanitizerMessages().handleReceiveMqttMessage(envelope);
    }
  } catch (error) {
    Log_W('handleReceiveMessage is err, topic -> ', topic, error);
  }
}

function handleConnectStatus(connected: boolean, code: number, message: string) {
  Log('mqtt connected -> ', connected, 'code -> ', code, 'message -> ', message);
  if (connected) {
    sanitizerManagement.onMqttConnectState(CONNECT_SUCCESS);
  } else if (code === 0) {
    sanitizerManagement.onMqttConnectState(CONNECT_FAILURE);
  } else {
    // The broker refused the connection.
    Log_W('mqtt handleConnectStatus code -> ', code);
  }
}
