import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from '@orsel/devices/cardKinds';
import type { StagedDeviceList } from '@orsel/devices/deviceList';
import { reuseUnchangedCards } from '@orsel/devices/reuseUnchangedCards';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { removeDevice } from '@orsel/framework/devices/removeDevice';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable, observableRef, reaction, runInAction } from 'mobx';
import { isAccessSuspended, isUsable } from './cardRules';
import { checkUnreadMessages } from './checkUnreadMessages';
import { retryFailedPictures } from './failedPictures';
import type { HomeView } from './HomeView';
import { RetryWithBackoff } from './RetryWithBackoff';

/**
 * On a slow network not all profiles come in time. Without the one a card is all but empty, without the
 * other nobody knows what the device can do.
 */
export const isMissingProfile = (card: CardDeviceInfoModel) =>
  (card.uiProfileUrl !== '' && !card.uiProfile) ||
  (card.featuresProfileUrl !== '' && !card.featuresProfile);

/** The account's devices: how the list is kept current, and how one leaves it. */
export abstract class HomeStoreWithDevices extends BasePageStore<HomeView> {
  @observableRef accessor deviceList: readonly CardDeviceInfoModel[] = [];
  /** Before the cloud has answered, an empty list says nothing. */
  @observable accessor isListLoaded = false;
  /** The last time, the cloud could not tell them. */
  @observable accessor hasListFailed = false;

  /** Whoever has opened the home has asked the cloud already. */
  protected pendingList: StagedDeviceList['whole'] | undefined;
  @observableRef private accessor refreshing: Promise<void> | undefined;
  /** The user refreshes it, and the list itself says so. */
  @observable accessor isPullRefreshing = false;
  /** Something has changed since the cloud was asked, so that its answer may not tell it. */
  protected isOutdated = false;
  /** Since the cloud was last asked for the devices: its answer may still have them. */
  private readonly removedSns = new Set<string>();
  private readonly listRetry = new RetryWithBackoff(this, () => this.refetchIncompleteList());

  override componentWillMount(): void {
    super.componentWillMount();
    whenReconnected(this, this.invalidateDeviceList);
    // At once: until the cloud has told the rest, nobody is to open a device that has gone.
    this.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, (sn) => {
      this.removedSns.add(sn);
      this.deviceList = this.withoutRemoved(this.deviceList);
    });
    this.untilUnmount(
      reaction(
        () => this.isVisible,
        () => this.refetchIncompleteList(),
      ),
    );
  }

  /** While the user looks at what could not be had, or only in part, the cloud is asked for it again. */
  private refetchIncompleteList() {
    if (this.isVisible && (this.hasListFailed || this.deviceList.some(isMissingProfile))) {
      this.refreshDeviceList();
    }
  }

  get isRefreshing(): boolean {
    return this.refreshing !== undefined;
  }

  readonly pullToRefresh = async (): Promise<void> => {
    runInAction(() => {
      this.isPullRefreshing = true;
    });
    await this.refreshDeviceList();
    runInAction(() => {
      this.isPullRefreshing = false;
    });
  };

  /** For wherever a list that is on its way will do. */
  @actionBound refreshDeviceList(): Promise<void> {
    this.refreshing ??= this.fetchUntilCurrent();
    return this.refreshing;
  }

  /** The devices are no longer what they were a moment ago. Behind other apps nobody needs to know yet. */
  @actionBound async invalidateDeviceList(): Promise<void> {
    this.isOutdated = true;
    if (this.appStateActive) {
      await this.refreshDeviceList();
    }
  }

  private async fetchUntilCurrent() {
    checkUnreadMessages(this);
    do {
      // Several want the list at once when the network is back, and one answer will do for them.
      await undefined;
      this.isOutdated = false;
      await this.fetchDevices();
    } while (this.isOutdated && !this.isUnmounted);
    runInAction(() => {
      this.refreshing = undefined;
    });
  }

  private withoutRemoved(devices: readonly CardDeviceInfoModel[]) {
    return devices.filter(({ sn }) => !this.removedSns.has(sn));
  }

  private fetchDevices(): Promise<unknown> {
    this.removedSns.clear();
    const list = this.pendingList ?? cards().getHomeCardDeviceList();
    this.pendingList = undefined;
    return this.request(list, {
      onSuccess: ({ devices }) => {
        const open = new Set(this.deviceList.filter(isUsable).map(({ sn }) => sn));
        this.showDevices(this.withoutRemoved(devices));
        for (const card of this.deviceList) {
          if (open.has(card.sn) && isLock(card) && isAccessSuspended(card)) {
            AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_FORBIDDEN, card.sn);
          }
        }
        this.isListLoaded = true;
        this.hasListFailed = false;
        if (devices.some(isMissingProfile)) {
          this.listRetry.schedule();
        } else {
          this.listRetry.reset();
        }
        this.onDevicesLoaded();
      },
      onFailure: () => {
        this.hasListFailed = true;
        this.listRetry.schedule();
      },
      isUserInitiated: false,
    });
  }

  /** A device that is as before keeps its card, which then need not be drawn again. */
  protected showDevices(devices: readonly CardDeviceInfoModel[]): void {
    this.deviceList = reuseUnchangedCards(devices, this.deviceList);
    retryFailedPictures();
  }

  /** The cloud has told the devices. */
  protected abstract onDevicesLoaded(): void;

  /** `sn` in upper case, as the cloud writes it. */
  getLockInfoBySn(sn: string | undefined): CardDeviceInfoModel | undefined {
    return sn ? this.deviceList.find((card) => card.sn.toUpperCase() === sn) : undefined;
  }

  getLockInfoByDeviceId(deviceId: string | undefined): CardDeviceInfoModel | undefined {
    return deviceId ? this.deviceList.find((card) => card.deviceId === deviceId) : undefined;
  }

  async deleteDevice(card: CardDeviceInfoModel): Promise<void> {
    if (!isLock(card) && !isSanitizer(card)) {
      return;
    }
    if (Config.getInstance().getAccount() === settings.reviewAccountIos) {
      // The stores' reviewers are to find the devices that the last ones found.
      this.pageView.showHUDMessage('Device is offline, can not delete device');
      return;
    }
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('cardHomePage.deletePopTitle'),
      content: strings('cardHomePage.deletePopContent', { deviceName: card.name }),
      isDestructive: true,
    });
    if (isConfirmed) {
      await removeDevice(this, card);
    }
  }
}
