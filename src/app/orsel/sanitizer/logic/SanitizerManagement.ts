import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BleConstant } from './BleConstant';
import { fetchLocalAuthKey } from './localAuthKey';
import type { AccessoryMessage, SanitizerMessage } from './SanitizerMessage';
import { SanitizerReturnCode } from './SanitizerReturnCode';

const { MANAGEMENT_MODE, MSG_TYPE, ACCESSORY_MSG_CMD } = BleConstant;
const { NONE, BLE_MODE, MQTT_MODE, BLE_AND_MQTT_MODE } = MANAGEMENT_MODE;

export type ManagementMode = (typeof MANAGEMENT_MODE)[keyof typeof MANAGEMENT_MODE];
type MqttConnectState =
  (typeof connections.MQTT_CONNECT_STATE)[keyof typeof connections.MQTT_CONNECT_STATE];

/** In seconds. The watch looks once a minute, so the user is asked after five. */
const IDLE_TIMEOUT_S = 288;
const IDLE_CHECK_INTERVAL_S = 60;

const nowInSeconds = () => Math.round(Date.now() / 1000);

/**
 * The one sanitizer that is being managed, and over which links it can be reached. The links hand up
 * what they receive here; `SanitizerLocalController` sends by what this knows. Neither knows the other.
 */
class SanitizerManagement {
  deviceInfo?: CardDeviceInfoModel;
  accessoryOnline = false;
  /** The accessory lets this phone manage the sanitizer through the cloud. */
  isRemoteAuth = false;
  remoteRequests = 0;
  /** It has been told where new firmware lies. Its accessory may be gone for a while. */
  isFetchingFirmware = false;
  /** Of frames sent through the cloud. */
  messageCount = 0;
  private bleInMode = false;
  private mqttInMode = false;
  private key?: { readonly sn: string; readonly text: Promise<string> };
  private idleTimer?: ReturnType<typeof setInterval>;

  get mode(): ManagementMode {
    if (this.bleInMode) {
      return this.mqttInMode ? BLE_AND_MQTT_MODE : BLE_MODE;
    }
    return this.mqttInMode ? MQTT_MODE : NONE;
  }

  get canUseBle(): boolean {
    return this.bleInMode;
  }

  get canUseMqtt(): boolean {
    return this.mqttInMode;
  }

  // What the links hand up

  onReceiveSanitizerData(message: SanitizerMessage): void {
    if (!this.isCurrentManagementDevMessage(message)) {
      return;
    }
    if (isPhoneAccepted(message)) {
      this.bleInMode = true;
    }
    if (
      message.cmd === BleConstant.CMD_SEND_FIRMWARE_UPDATE_ACK &&
      message.data.retCode === SanitizerReturnCode.SUCCESS
    ) {
      this.isFetchingFirmware = true;
    }
    AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA, message);
  }

  onReceiveAccessoryData(message: AccessoryMessage): void {
    if (!this.isCurrentManagementDevMessage(message)) {
      return;
    }
    if (message.cmd === ACCESSORY_MSG_CMD.DEV_2_APP_REQUEST_SUCCESSFUL) {
      this.isRemoteAuth = true;
      this.mqttInMode = true;
    }
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_ACCESSORY_DATA, message);
  }

  /** A link that comes up changes nothing yet: the sanitizer has to accept the phone first. */
  onBleConnectState(state: number): void {
    if (state !== BleConstant.BIND_SUCCESS) {
      this.bleInMode = false;
    }
    AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, state);
  }

  /** The mode stays: the connection comes back by itself. */
  onMqttConnectState(state: MqttConnectState): void {
    AppEventBus.emit(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, state);
  }

  /**
   * Nobody hears any others. Over Bluetooth there is only one sanitizer at a time; through the cloud anyone may
   * write, and the answer to a screen that was closed meanwhile would count for the next one.
   */
  private isCurrentManagementDevMessage({
    msgType,
    deviceId,
  }: SanitizerMessage | AccessoryMessage): boolean {
    const { macAddr, extData } = this.deviceInfo ?? {};
    return (
      msgType === MSG_TYPE.BLE ||
      (!!deviceId && [macAddr, extData?.attach?.deviceId].includes(deviceId))
    );
  }

  /** Costs two requests, so it is fetched once for as long as the sanitizer is managed. */
  getLocalAuthKey(card: CardDeviceInfoModel): Promise<string> {
    if (this.key?.sn === card.sn) {
      return this.key.text;
    }
    const key = { sn: card.sn, text: fetchLocalAuthKey(card) };
    this.key = key;
    key.text.catch(() => {
      // Whoever waits for it hears of the failure; the next one may have more luck.
      if (this.key === key) {
        this.key = undefined;
      }
    });
    return key.text;
  }

  /** Through the cloud alone, a sanitizer is managed by few at a time: who does nothing is asked. */
  startIdleTimer(): void {
    if (this.mode !== MQTT_MODE) {
      return;
    }
    this.stopIdleTimer();
    const start = nowInSeconds();
    this.idleTimer = setInterval(() => {
      if (nowInSeconds() - start < IDLE_TIMEOUT_S) {
        return;
      }
      this.stopIdleTimer();
      if (this.mode === MQTT_MODE) {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_SHOW_SANITIZER_MANAGE_TIME_OUT_POP);
      }
    }, IDLE_CHECK_INTERVAL_S * 1000);
  }

  stopIdleTimer(): void {
    clearInterval(this.idleTimer);
    this.idleTimer = undefined;
  }

  /** No accessory leads to it any more. One that comes back has forgotten the phone. */
  resetAccessory(): void {
    this.accessoryOnline = false;
    this.isRemoteAuth = false;
    this.remoteRequests = 0;
    this.mqttInMode = false;
  }

  /** Nothing is sent: the sanitizer is told before. */
  reset(): void {
    this.stopIdleTimer();
    this.deviceInfo = undefined;
    this.key = undefined;
    this.resetAccessory();
    this.isFetchingFirmware = false;
    this.messageCount = 0;
    this.bleInMode = false;
  }
}

/** Said through the cloud, it would send all commands over a link that isn't there. */
function isPhoneAccepted({ cmd, data, msgType }: SanitizerMessage): boolean {
  if (msgType !== MSG_TYPE.BLE) {
    return false;
  }
  return (
    (cmd === BleConstant.CMD_GET_BIND_RANDOM_CODE_ACK &&
      data.retCode === SanitizerReturnCode.ALREADY_AUTHORISED) ||
    (cmd === BleConstant.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK &&
      data.retCode === SanitizerReturnCode.SUCCESS)
  );
}

export const sanitizerManagement = new SanitizerManagement();
