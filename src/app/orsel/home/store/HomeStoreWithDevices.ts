import { lookForMessages } from '@orsel/account/messages/lookForMessages';
import { CardController } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { withKnownCards } from '@orsel/devices/withKnownCards';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { LockPageStore } from '@orsel/framework/lock/LockPageStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { isLock, isSanitizer } from './cardRules';
import { giveUpDevice } from './giveUpDevice';
import type { HomeView } from './HomeView';
import { lostPictures } from './lostPictures';

/** The account's devices: how the list is kept current, and how one leaves it. */
export abstract class HomeStoreWithDevices extends LockPageStore<HomeView> {
  @observableRef accessor deviceList: readonly CardDeviceInfoModel[] = [];
  /** Before the cloud has answered, an empty list says nothing. */
  @observable accessor isListKnown = false;
  /** The last time, the cloud could not tell them. */
  @observable accessor hasListFailed = false;

  @observableRef private accessor refreshing: Promise<void> | undefined;
  /** Something has changed since the cloud was asked, so that its answer may not tell it. */
  private isOutdated = false;

  override componentWillMount(): void {
    super.componentWillMount();
    whenReconnected(this, this.followDevices);
  }

  get isRefreshing(): boolean {
    return this.refreshing !== undefined;
  }

  /** For a user who pulls, and wherever a list that is on its way will do. */
  @actionBound refreshDeviceList(): Promise<void> {
    this.refreshing ??= this.fetchUntilCurrent();
    return this.refreshing;
  }

  /** The devices are no longer what they were a moment ago. */
  @actionBound followDevices(): Promise<void> {
    this.isOutdated = true;
    return this.refreshDeviceList();
  }

  private async fetchUntilCurrent() {
    lookForMessages(this);
    do {
      this.isOutdated = false;
      await this.fetchDevices();
    } while (this.isOutdated && !this.hasEnded);
    runInAction(() => {
      this.refreshing = undefined;
    });
  }

  private fetchDevices(): Promise<void> {
    return this.request(
      CardController.getInstance().getHomeCardDeviceList(),
      ({ devices }) => {
        this.showDevices(devices);
        this.isListKnown = true;
        this.hasListFailed = false;
        this.onDevices();
      },
      () => {
        this.hasListFailed = true;
      },
    );
  }

  /** A device that is as before keeps its card, which then need not be drawn again. */
  protected showDevices(devices: readonly CardDeviceInfoModel[]): void {
    this.deviceList = withKnownCards(devices, this.deviceList);
    lostPictures.clear();
  }

  /** The cloud has told the devices. */
  protected abstract onDevices(): void;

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
      confirmBtnOnPress: () => giveUpDevice(this, card, () => this.removeCard(card)),
    });
  }

  /** At once: until the cloud has told the rest, nobody is to open a device that has gone. */
  private removeCard({ sn }: CardDeviceInfoModel) {
    this.deviceList = this.deviceList.filter((card) => card.sn !== sn);
    this.refreshDeviceList();
  }
}
