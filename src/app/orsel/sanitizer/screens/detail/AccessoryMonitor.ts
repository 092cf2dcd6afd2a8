import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceState } from '@orsel/devices/DeviceRow';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { textOf } from '@orsel/foundation/utils/parseJsonObject';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { action } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { Connection } from './connection/Connection';

const { HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS: ACCESSORY_STATUS } = notifications;
const ONLINE = 1;
const OFFLINE = 0;

/** Follows whether the cloud reaches the accessory in which the sanitizer sits. */
export class AccessoryWatch {
  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
    private readonly connection: Connection,
  ) {}

  listen(): void {
    this.store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
      if (push.type !== ACCESSORY_STATUS) {
        return;
      }
      const { linkSn, linkDevId, status } = push.data;
      const { sn, devId } = this.card;
      if (
        !CommonUtils.equals(textOf(linkSn), sn) ||
        !CommonUtils.equals(textOf(linkDevId), devId)
      ) {
        return;
      }
      if (status === ONLINE) {
        this.onArrival();
      } else if (status === OFFLINE) {
        this.onDeparture();
      }
    });
  }

  /** The app may have missed the push. */
  async check(): Promise<void> {
    if (!this.connection.far.isOpen) {
      return;
    }
    const { failure, data } = await sanitizers().getAccessoryOnlineStatus(this.card);
    if (this.store.hasEnded || failure) {
      return;
    }
    if (data) {
      this.learn(data);
    } else {
      this.onDeparture();
    }
  }

  private async onArrival() {
    const { card, store } = this;
    if (!card.extData.attach) {
      // The push doesn't say where messages for it go.
      const { data } = await sanitizers().getAccessoryOnlineStatus(card);
      if (!data || store.hasEnded) {
        return;
      }
      this.learn(data);
    }
    this.connection.far.open();
  }

  @action private learn(state: DeviceState) {
    this.card.extData = state;
  }

  private onDeparture() {
    const { card, store } = this;
    this.learn({ ...card.extData, attach: null });
    const wasOnlyRoad = sanitizers().getManagementMode() === ble.MANAGEMENT_MODE.MQTT_MODE;
    sanitizers().setAccessoryOnline(false);
    if (wasOnlyRoad && !sanitizers().isFetchingFirmware()) {
      store.pageView.showHUDMessage(
        strings('sanitizerDeviceDetailPage.accessoryIsUnplugged', { name: card.deviceModel }),
        TOAST.LONG,
      );
      store.pageView.resetMainPage();
    } else {
      // It has other firmware to offer over Bluetooth.
      this.connection.getStatus();
    }
  }
}
