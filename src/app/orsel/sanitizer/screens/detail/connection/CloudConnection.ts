import { accounts } from '@orsel/cloud/account/AccountController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { connections } from '@orsel/foundation/constants/connections';
import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { BleConstant as ble } from '../../../logic/BleConstant';
import { MqttService } from '../../../logic/MqttService';
import { sanitizers } from '../../../logic/SanitizerLocalController';

const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const {
  DAN_JI: NO_ACCESSORY,
  DI_ZUO: STANDARD_BASE,
  R_M3_Ultra: ULTRA_BASE,
} = ble.DEVICE_ACCESSORY_TYPE;
const { DEV_2_APP_REQUEST_SUCCESSFUL, DEV_2_APP_ER_USER_LIMIT_REACHED } = ble.ACCESSORY_MSG_CMD;

/** Timeout for the grant: the accessory's permission to manage the sanitizer. */
const GRANT_TIMEOUT_MS = 10_000;
/** Leaves time to send the last message to the accessory. */
const LOGOUT_DELAY_MS = 200;

/** Connects the phone to a sanitizer through the cloud. The sanitizer's accessory forwards all messages. */
export class CloudConnection {
  private resolveGrant: (isGranted: boolean) => void = () => undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
  ) {}

  /** The type of the accessory that is online, or `NO_ACCESSORY`. */
  get accessory(): number {
    if (this.card.accessoryIsOnline(R_M3d)) {
      return STANDARD_BASE;
    }
    return this.card.accessoryIsOnline(R_M3Ultra) ? ULTRA_BASE : NO_ACCESSORY;
  }

  get isAvailable(): boolean {
    return this.accessory !== NO_ACCESSORY;
  }

  /** True while the accessory is online and allows remote management. */
  get isOpen(): boolean {
    return sanitizers().getAccessoryOnline();
  }

  /** True if only the connection to the message broker is lost. The app restores it by itself. */
  get isInterrupted(): boolean {
    return this.isOpen && !MqttService.getInstance().isConnect();
  }

  /** `onOpen` is also called after a reconnection to the broker. */
  listen(onOpen: () => void): void {
    this.store.addListener(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, (state) => {
      if (state !== connections.MQTT_CONNECT_STATE.CONNECT_SUCCESS) {
        return;
      }
      if (this.isOpen) {
        onOpen();
      } else {
        sanitizers().requestRemoteManage();
      }
    });
    this.store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_ACCESSORY_DATA, ({ cmd }) => {
      if (cmd === DEV_2_APP_REQUEST_SUCCESSFUL) {
        this.resolveGrant(true);
        onOpen();
      } else if (cmd === DEV_2_APP_ER_USER_LIMIT_REACHED) {
        this.resolveGrant(false);
      }
    });
  }

  async open(): Promise<boolean> {
    if (!this.isAvailable) {
      return false;
    }
    sanitizers().setAccessoryOnline(true);
    const grant = new Promise<boolean>((resolve) => {
      this.resolveGrant = resolve;
      this.store.runAfter(GRANT_TIMEOUT_MS, () => resolve(false));
    });
    // When the broker is connected, the listener in `listen` requests remote management.
    const { failure } = await accounts().mqttLogin(MqttService.getInstance());
    return !failure && grant;
  }

  close(): void {
    sanitizers().cancelRemoteManage();
    accounts().mqttLogoutWithDelay(MqttService.getInstance(), LOGOUT_DELAY_MS);
  }
}
