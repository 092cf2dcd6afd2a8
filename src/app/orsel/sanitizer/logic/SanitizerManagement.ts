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

/** Slightly less than five minutes, so that the fifth check (one per minute) finds the user idle. */
const IDLE_TIMEOUT_S = 288;
const IDLE_CHECK_INTERVAL_S = 60;

const nowInSeconds = () => Math.round(Date.now() / 1000);

/**
 * The sanitizer that is currently managed, and the state of its connections. `BleService` and `MqttService`
 * report to this class, so it must not import them.
 */
class SanitizerManagement {
  deviceInfo?: CardDeviceInfoModel;
  accessoryOnline = false;
  /** True if the accessory lets this phone manage the sanitizer remotely. */
  isRemoteAuth = false;
  remoteManageRequestCount = 0;
  /** True after the sanitizer was told to download new firmware. Its accessory may go offline for a while. */
  isFetchingFirmware = false;
  /** Numbers the commands that are sent through the cloud. */
  messageCount = 0;
  /** True while the sanitizer accepts commands from this phone over Bluetooth. */
  private isBleActive = false;
  private authKeyRequest?: { readonly sn: string; readonly key: Promise<string> };
  private idleTimer?: ReturnType<typeof setInterval>;

  get mode(): ManagementMode {
    if (this.isBleActive) {
      return this.isRemoteAuth ? BLE_AND_MQTT_MODE : BLE_MODE;
    }
    return this.isRemoteAuth ? MQTT_MODE : NONE;
  }

  get canUseBle(): boolean {
    return this.isBleActive;
  }

  // Events from the connections

  onReceiveSanitizerData(message: SanitizerMessage): void {
    if (!this.isCurrentManagementDevMessage(message)) {
      return;
    }
    if (isPhoneAccepted(message)) {
      this.isBleActive = true;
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
    }
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_ACCESSORY_DATA, message);
  }

  /** A new connection doesn't change the mode yet, because the sanitizer has to accept the phone first. */
  onBleConnectState(state: number): void {
    if (state !== BleConstant.BIND_SUCCESS) {
      this.isBleActive = false;
    }
    AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, state);
  }

  /** The mode doesn't change, because the client reconnects automatically. */
  onMqttConnectState(state: MqttConnectState): void {
    AppEventBus.emit(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, state);
  }

  /** False for late answers from a previously managed sanitizer. They can only arrive through the cloud. */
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

  /** Cached until `reset`, because the key takes two requests. */
  getLocalAuthKey(card: CardDeviceInfoModel): Promise<string> {
    if (this.authKeyRequest?.sn === card.sn) {
      return this.authKeyRequest.key;
    }
    const request = { sn: card.sn, key: fetchLocalAuthKey(card) };
    this.authKeyRequest = request;
    request.key.catch(() => {
      if (this.authKeyRequest === request) {
        this.authKeyRequest = undefined;
      }
    });
    return request.key;
  }

  /**
   * Starts the timeout after which the user is asked whether to continue. Only needed for remote management,
   * because the accessory accepts few phones at a time.
   */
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

  /** Called when the accessory goes offline or remote management ends. */
  resetAccessory(): void {
    this.accessoryOnline = false;
    this.isRemoteAuth = false;
    this.remoteManageRequestCount = 0;
  }

  /** Sends nothing. Call `cancelRemoteManage` first to end remote management. */
  reset(): void {
    this.stopIdleTimer();
    this.deviceInfo = undefined;
    this.authKeyRequest = undefined;
    this.resetAccessory();
    this.isFetchingFirmware = false;
    this.messageCount = 0;
    this.isBleActive = false;
  }
}

/** True if the sanitizer has accepted this phone over Bluetooth. */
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
