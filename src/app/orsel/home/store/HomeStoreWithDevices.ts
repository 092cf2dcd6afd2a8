import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isLock, isSanitizer } from '@orsel/devices/cardKinds';
import type { DeviceListUnderWay } from '@orsel/devices/deviceList';
import { withKnownCards } from '@orsel/devices/reuseUnchangedCards';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { giveUpDevice } from '@orsel/framework/devices/removeDevice';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observable, observableRef, reaction, runInAction } from 'mobx';
import { isForbidden, isOpen } from './cardRules';
import { lookForMessages } from './checkUnreadMessages';
import { seekLostPictures } from './failedPictures';
import type { HomeView } from './HomeView';
import { SecondTries } from './RetryWithBackoff';

/**
 * On a slow network not all profiles come in time. Without the one a card is all but empty, without the
 * other nobody knows what the device can do.
 */
export const lacksProfile = (card: CardDeviceInfoModel) =>
  (card.uiProfileUrl !== '' && !card.uiProfile) ||
  (card.featuresProfileUrl !== '' && !card.featuresProfile);

/** The account's devices: how the list is kept current, and how one leaves it. */
export abstract class HomeStoreWithDevices extends BasePageStore<HomeView> {
  @observableRef accessor deviceList: readonly CardDeviceInfoModel[] = [];
  /** Before the cloud has answered, an empty list says nothing. */
  @observable accessor isListKnown = false;
  /** The last time, the cloud could not tell them. */
  @observable accessor hasListFailed = false;

  /** Whoever has opened the home has asked the cloud already. */
  protected listUnderWay: DeviceListUnderWay['whole'] | undefined;
  @observableRef private accessor refreshing: Promise<void> | undefined;
  /** The user refreshes it, and the list itself says so. */
  @observable accessor isPulled = false;
  /** Something has changed since the cloud was asked, so that its answer may not tell it. */
  protected isOutdated = false;
  /** Since the cloud was last asked for the devices: its answer may still have them. */
  private readonly gone = new Set<string>();
  private readonly listTries = new SecondTries(this, () => this.mendList());

  override componentWillMount(): void {
    super.componentWillMount();
    whenReconnected(this, this.followDevices);
    // At once: until the cloud has told the rest, nobody is to open a device that has gone.
    this.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, (sn) => {
      this.gone.add(sn);
      this.deviceList = this.present(this.deviceList);
    });
    this.untilUnmount(
      reaction(
        () => this.isSeen,
        () => this.mendList(),
      ),
    );
  }

  /** While the user looks at what could not be had, or only in part, the cloud is asked for it again. */
  private mendList() {
    if (this.isSeen && (this.hasListFailed || this.deviceList.some(lacksProfile))) {
      this.refreshDeviceList();
    }
  }

  get isRefreshing(): boolean {
    return this.refreshing !== undefined;
  }

  readonly pullDevices = async (): Promise<void> => {
    runInAction(() => {
      this.isPulled = true;
    });
    await this.refreshDeviceList();
    runInAction(() => {
      this.isPulled = false;
    });
  };

  /** For wherever a list that is on its way will do. */
  @actionBound refreshDeviceList(): Promise<void> {
    this.refreshing ??= this.fetchUntilCurrent();
    return this.refreshing;
  }

  /** The devices are no longer what they were a moment ago. Behind other apps nobody needs to know yet. */
  @actionBound async followDevices(): Promise<void> {
    this.isOutdated = true;
    if (this.appStateActive) {
      await this.refreshDeviceList();
    }
  }

  private async fetchUntilCurrent() {
    lookForMessages(this);
    do {
      // Several want the list at once when the network is back, and one answer will do for them.
      await undefined;
      this.isOutdated = false;
      await this.fetchDevices();
    } while (this.isOutdated && !this.hasEnded);
    runInAction(() => {
      this.refreshing = undefined;
    });
  }

  private present(devices: readonly CardDeviceInfoModel[]) {
    return devices.filter(({ sn }) => !this.gone.has(sn));
  }

  private fetchDevices(): Promise<unknown> {
    this.gone.clear();
    const list = this.listUnderWay ?? cards().getHomeCardDeviceList();
    this.listUnderWay = undefined;
    return this.request(list, {
      take: ({ devices }) => {
        const open = new Set(this.deviceList.filter(isOpen).map(({ sn }) => sn));
        this.showDevices(this.present(devices));
        for (const card of this.deviceList) {
          if (open.has(card.sn) && isLock(card) && isForbidden(card)) {
            AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_FORBIDDEN, card.sn);
          }
        }
        this.isListKnown = true;
        this.hasListFailed = false;
        if (devices.some(lacksProfile)) {
          this.listTries.plan();
        } else {
          this.listTries.end();
        }
        this.onDevices();
      },
      onFailure: () => {
        this.hasListFailed = true;
        this.listTries.plan();
      },
      isAsked: false,
    });
  }

  /** A device that is as before keeps its card, which then need not be drawn again. */
  protected showDevices(devices: readonly CardDeviceInfoModel[]): void {
    this.deviceList = withKnownCards(devices, this.deviceList);
    seekLostPictures();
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

  async deleteDevice(card: CardDeviceInfoModel): Promise<void> {
    if (!isLock(card) && !isSanitizer(card)) {
      return;
    }
    if (Config.getInstance().getAccount() === settings.reviewAccountIos) {
      // The stores' reviewers are to find the devices that the last ones found.
      this.pageView.showHUDMessage('Device is offline, can not delete device');
      return;
    }
    const isMeant = await askWhether(this.pageView, {
      headerTitle: strings('cardHomePage.deletePopTitle'),
      content: strings('cardHomePage.deletePopContent', { deviceName: card.name }),
      isDangerous: true,
    });
    if (isMeant) {
      await giveUpDevice(this, card);
    }
  }
}
