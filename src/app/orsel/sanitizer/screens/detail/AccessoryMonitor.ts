import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceState } from '@orsel/devices/DeviceRow';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { action } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { Connection } from './connection/Connection';

const { HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS: ACCESSORY_STATUS } = notifications;
const ONLINE = 1;
const OFFLINE = 0;

/** Monitors whether the sanitizer's accessory is connected to the cloud. */
export class AccessoryMonitor {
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
        !CommonUtils.equals(stringOrUndefined(linkSn), sn) ||
        !CommonUtils.equals(stringOrUndefined(linkDevId), devId)
      ) {
        return;
      }
      if (status === ONLINE) {
        this.onOnline();
      } else if (status === OFFLINE) {
        this.onOffline();
      }
    });
  }

  /** Checks whether the accessory is still online, because the app may have missed a push message. */
  async refresh(): Promise<void> {
    if (!this.connection.cloud.isOpen) {
      return;
    }
    const { failure, data } = await sanitizers().getAccessoryOnlineStatus(this.card);
    if (this.store.isUnmounted || failure) {
      return;
    }
    if (data) {
      this.updateCard(data);
    } else {
      this.onOffline();
    }
  }

  private async onOnline() {
    const { card, store } = this;
    if (!card.extData.attach) {
      // Loads the accessory's MQTT topic, which the push message doesn't contain.
      const { data } = await sanitizers().getAccessoryOnlineStatus(card);
      if (!data || store.isUnmounted) {
        return;
      }
      this.updateCard(data);
    }
    this.connection.cloud.open();
  }

  @action private updateCard(state: DeviceState) {
    this.card.extData = state;
  }

  private onOffline() {
    const { card, store } = this;
    this.updateCard({ ...card.extData, attach: null });
    const wasOnlyConnection = sanitizers().getManagementMode() === ble.MANAGEMENT_MODE.MQTT_MODE;
    sanitizers().setAccessoryOnline(false);
    // While the sanitizer downloads firmware, its accessory may go offline for a while.
    if (wasOnlyConnection && !sanitizers().isFetchingFirmware()) {
      store.pageView.showHUDMessage(
        strings('sanitizerDeviceDetailPage.accessoryIsUnplugged', { name: card.deviceModel }),
        TOAST_DURATION_MS.LONG,
      );
      store.pageView.resetMainPage();
    } else {
      // Other updates may be available over Bluetooth. The new status triggers the check for them.
      this.connection.getStatus();
    }
  }
}
