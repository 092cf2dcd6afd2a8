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

/** True if a profile could not be loaded, e.g. on a slow network. */
export const isMissingProfile = (card: CardDeviceInfoModel) =>
  (card.uiProfileUrl !== '' && !card.uiProfile) ||
  (card.featuresProfileUrl !== '' && !card.featuresProfile);

/** Loads and refreshes the device list, and removes devices. */
export abstract class HomeStoreWithDevices extends BasePageStore<HomeView> {
  @observableRef accessor deviceList: readonly CardDeviceInfoModel[] = [];
  /** False until the cloud's first response, even if cached devices are shown. */
  @observable accessor isListLoaded = false;
  @observable accessor hasListFailed = false;

  /** A list that was already requested before this screen opened. */
  protected pendingList: StagedDeviceList['fullList'] | undefined;
  @observableRef private accessor pendingRefresh: Promise<void> | undefined;
  @observable accessor isPullRefreshing = false;
  /** True if the devices have changed since the last request. */
  protected isOutdated = false;
  /** Devices that were removed since the last request. The response may still contain them. */
  private readonly removedSns = new Set<string>();
  private readonly listRetry = new RetryWithBackoff(this, () => this.refetchIncompleteList());

  override componentWillMount(): void {
    super.componentWillMount();
    whenReconnected(this, this.invalidateDeviceList);
    // Removes the card at once, so that it can't be opened before the list is refreshed.
    this.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, (sn) => {
      this.removedSns.add(sn);
      this.deviceList = this.withoutRemoved(this.deviceList);
    });
    this.addCleanup(
      reaction(
        () => this.isVisible,
        () => this.refetchIncompleteList(),
      ),
    );
  }

  private refetchIncompleteList() {
    if (this.isVisible && (this.hasListFailed || this.deviceList.some(isMissingProfile))) {
      this.refreshDeviceList();
    }
  }

  get isRefreshing(): boolean {
    return this.pendingRefresh !== undefined;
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

  /**
   * After a change, call `invalidateDeviceList` instead: a refresh that is already running may miss the
   * change.
   */
  @actionBound refreshDeviceList(): Promise<void> {
    this.pendingRefresh ??= this.fetchUntilCurrent();
    return this.pendingRefresh;
  }

  /** Refreshes the list after a change. If the app is in the background, waits until the user returns. */
  @actionBound async invalidateDeviceList(): Promise<void> {
    this.isOutdated = true;
    if (this.appStateActive) {
      await this.refreshDeviceList();
    }
  }

  private async fetchUntilCurrent() {
    checkUnreadMessages(this);
    do {
      // Combines calls made at the same moment, e.g. when the network returns, into one request.
      await undefined;
      this.isOutdated = false;
      await this.fetchDevices();
    } while (this.isOutdated && !this.isUnmounted);
    runInAction(() => {
      this.pendingRefresh = undefined;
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
        const usableSns = new Set(this.deviceList.filter(isUsable).map(({ sn }) => sn));
        this.showDevices(this.withoutRemoved(devices));
        // Closes the screens of locks that the user may no longer use.
        for (const card of this.deviceList) {
          if (usableSns.has(card.sn) && isLock(card) && isAccessSuspended(card)) {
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
      // The screen shows `hasListFailed` instead of an error message.
      isBackground: true,
    });
  }

  /** Reuses the card objects of unchanged devices, so that these cards don't re-render. */
  protected showDevices(devices: readonly CardDeviceInfoModel[]): void {
    this.deviceList = reuseUnchangedCards(devices, this.deviceList);
    retryFailedPictures();
  }

  /** Called each time the cloud has returned the device list. */
  protected abstract onDevicesLoaded(): void;

  /** `sn` must be in upper case. */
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
      // Reviewers of the app stores share this account, so its devices must stay. The toast gives another
      // reason on purpose.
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
