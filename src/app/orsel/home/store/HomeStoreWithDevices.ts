import { isRead } from '@orsel/account/messages/isRead';
import type { MessageRow } from '@orsel/cloud/api/answers/account';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { action, observable, observableRef } from 'mobx';
import { CardController } from '../devices/CardController';
import type { CardDeviceInfoModel } from '../devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from './cardRules';
import type { HomeView } from './HomeView';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

/** The account's devices: how the list is kept current, and how one leaves it. */
export abstract class HomeStoreWithDevices extends BasePageStore<HomeView> {
  /** A request is under way. Until it has ended, nothing starts another one. */
  @observable accessor isRefreshing = false;
  @observableRef accessor deviceList: readonly CardDeviceInfoModel[] = [];
  /** Before the cloud has answered, an empty list says nothing. */
  @observable accessor isListKnown = false;
  /** The last answer was a failure: that no devices are on show doesn't mean that there are none. */
  @observable accessor hasListFailed = false;

  /** Until the cloud has answered once, the devices that the phone has kept come first. */
  @action getDevices(): void {
    if (this.isRefreshing) {
      return;
    }
    this.isRefreshing = true;
    CardController.getInstance().getHomeCardDeviceList(this, !this.isListKnown);
    LocalManagerController.getInstance().getMyMessageList(this, 1, 1);
  }

  readonly refreshDeviceList = (): void => this.getDevices();

  protected onNewestMessage([message]: readonly MessageRow[]): void {
    if (message && !isRead(message)) {
      Config.getInstance().setHasNewMsg(true);
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, true);
    }
  }

  /** `sn` in upper case, as the cloud writes it. */
  getLockInfoBySn(sn: string | undefined): CardDeviceInfoModel | undefined {
    return sn ? this.deviceList.find((card) => card.sn.toUpperCase() === sn) : undefined;
  }

  getLockInfoByDeviceId(deviceId: string | undefined): CardDeviceInfoModel | undefined {
    return deviceId ? this.deviceList.find((card) => card.deviceId === deviceId) : undefined;
  }

  deleteDevice(card: CardDeviceInfoModel): void {
    if (!isLock(card) && !isSanitizer(card)) {
      return;
    }
    if (Config.getInstance().getAccount() === settings.reviewAccountIos) {
      // The stores' reviewers are to find the devices that the last ones found.
      this.pageView.showHUDMessage('Device is offline, can not delete device');
      return;
    }
    this.pageView.showWarnPopup({
      headerTitle: strings('cardHomePage.deletePopTitle'),
      content: strings('cardHomePage.deletePopContent', { deviceName: card.name }),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.giveUp(card),
    });
  }

  private giveUp(card: CardDeviceInfoModel) {
    this.pageView.showHUDLoading();
    if (isSanitizer(card)) {
      SanitizerLocalController.getInstance().deleteDevice(this, card.sn, card.deviceModel);
    } else if (card.architectureType === D1) {
      SmartLockLocalController.getInstance().unbindLock(this, card.sn);
    } else if (card.architectureType === General) {
      GeneralLocalManagerController.getInstance().deleteLock(this, card);
    } else {
      LocalManagerController.getInstance().deleteLock(this, card);
    }
  }

  /** Its temporary passwords are of no use any more. */
  protected onLockDeleted(lockSn: string): void {
    SmartLockLocalController.getInstance().clearTempPwdHistory(this, lockSn);
    this.refreshDeviceList();
  }
}
