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
const { DAN_JI, DI_ZUO, R_M3_Ultra } = ble.DEVICE_ACCESSORY_TYPE;
const { DEV_2_APP_REQUEST_SUCCESSFUL, DEV_2_APP_ER_USER_LIMIT_REACHED } = ble.ACCESSORY_MSG_CMD;

/** Milliseconds in which the accessory lets the phone in, if it does. */
const GRANT_TIMEOUT_MS = 10_000;
/** Before the phone leaves the broker, over which it says goodbye to the accessory. */
const LOGOUT_DELAY_MS = 200;

/** Through the cloud, and the accessory in which the sanitizer sits. */
export class CloudConnection {
  private resolveGrant: (isGranted: boolean) => void = () => undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
  ) {}

  /** The kind of accessory that the cloud reaches; standing alone, it reaches none. */
  get accessory(): number {
    if (this.card.accessoryIsOnline(R_M3d)) {
      return DI_ZUO;
    }
    return this.card.accessoryIsOnline(R_M3Ultra) ? R_M3_Ultra : DAN_JI;
  }

  get isAvailable(): boolean {
    return this.accessory !== DAN_JI;
  }

  get isOpen(): boolean {
    return sanitizers().getAccessoryOnline();
  }

  /** The connection to the broker comes back by itself, a little later than the network. */
  get isInterrupted(): boolean {
    return this.isOpen && !MqttService.getInstance().isConnect();
  }

  /** `onOpen` is called each time the accessory lets the phone in, and when it can be reached again. */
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
    const { failure } = await accounts().mqttLogin(MqttService.getInstance());
    return !failure && grant;
  }

  /** Gives the place at the accessory back. */
  close(): void {
    sanitizers().cancelRemoteManage();
    accounts().mqttLogoutWithDelay(MqttService.getInstance(), LOGOUT_DELAY_MS);
  }
}
