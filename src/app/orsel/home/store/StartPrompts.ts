import { appWide } from '@orsel/appwide/AppWideController';
import type { Announcement } from '@orsel/cloud/api/responses/account';
import { cards } from '@orsel/devices/CardController';
import { notifications } from '@orsel/foundation/constants/notifications';
import { logFault } from '@orsel/foundation/log/logUnexpectedError';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { tellNewerApp } from '@orsel/framework/appversion/appUpgradeCheck';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { runInAction, when } from 'mobx';
import { announcementText } from './announcementText';
import { untilAnswered } from './requestWithRetry';

const { GENERAL, DEVICE_KEY_STRONG_ALERT } = notifications.CARD_ANNOUNCEMENT_TYPE;
const ONCE_FOR_EACH_USER = 1;

/** What the app has to tell or to ask when it starts. */
export class StartPrompts {
  private told = Promise.resolve();
  private readonly awaited = new Set<number>();
  /** The first one is on show. */
  private announcementList: readonly Announcement[] = [];

  constructor(private readonly store: BasePageStore) {}

  begin() {
    const { store } = this;
    const config = Config.getInstance();
    if (!config.getHasRequestAnnouncement()) {
      this.fetchAnnouncements(GENERAL, () => config.setHasRequestAnnouncement(true));
    }
    untilAnswered(
      store,
      () => appWide().checkAPPUpgradeV2(true),
      (check) => this.whenCalm(() => tellNewerApp(store.pageView, check)),
    );
    untilAnswered(
      store,
      () => appWide().checkDeviceKeyIsComplete(),
      (lost) => {
        if (lost !== 0) {
          this.whenCalm(() => store.pageView.toLostKeyAlertPage());
        }
      },
    );
  }

  /** For somebody with a lock that is still bound the old way. */
  warnOfOldBinding() {
    const config = Config.getInstance();
    if (!config.getHasRequestDeviceKeyStrongAlert()) {
      this.fetchAnnouncements(DEVICE_KEY_STRONG_ALERT, () =>
        config.setHasRequestDeviceKeyStrongAlert(true),
      );
    }
  }

  /** At a start there may be several things to tell, and a visitor: each waits until nothing else is open. */
  private whenCalm(tell: () => void) {
    const isCalm = () => this.store.isInFront && overlayStack.overlays.length === 0;
    this.told = this.told
      .then(() => when(() => this.store.hasEnded || isCalm()))
      .then(() => {
        if (!this.store.hasEnded) {
          runInAction(tell);
        }
      })
      // The others are told all the same.
      .catch((fault) => logFault('The home screen could not tell something', fault));
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`, each of which is asked for once. `note` runs when they have come. */
  private fetchAnnouncements(type: number, note: () => void) {
    if (this.awaited.has(type)) {
      return;
    }
    this.awaited.add(type);
    const ask = () => cards().getAnnouncementList(type);
    untilAnswered(this.store, ask, (announcements) => {
      note();
      this.announcementList = [
        ...this.announcementList,
        ...announcements.filter((one) => announcementText(one) !== ''),
      ];
      this.whenCalm(() => this.showAnnouncement());
    });
  }

  private showAnnouncement() {
    const [announcement] = this.announcementList;
    if (!announcement) {
      return;
    }
    const { id, type, promptType } = announcement;
    this.store.pageView.showAnnouncementPopup({
      headerTitle:
        type === DEVICE_KEY_STRONG_ALERT
          ? strings('cardHomePage.announcementTip')
          : strings('cardHomePage.announcement'),
      content: announcementText(announcement),
      confirmBtnOnPress: () => {
        if (promptType === ONCE_FOR_EACH_USER) {
          globalSettingDao.setAnnouncementHasShow(`${Config.getInstance().getUserId()}${id}`);
        }
        this.announcementList = this.announcementList.slice(1);
        this.whenCalm(() => this.showAnnouncement());
      },
    });
  }

  checkNotifications() {
    const take = (isAllowed?: boolean) => {
      if (isAllowed === false) {
        this.whenCalm(() => this.askForNotifications());
      }
    };
    this.store.request(cards().checkAllowNotification(), { take, isAsked: false });
  }

  private async askForNotifications() {
    const isWanted = await askWhether(this.store.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardHomePage.openNotificationPopContent'),
      confirmBtnTxt: strings('cardHomePage.openNotificationPopConfirmButtonTitle'),
    });
    // Whoever has answered is not asked again for a while.
    globalSettingDao.setAPPOpenNotificationPageDialogCount(0, device.appVersion);
    if (isWanted) {
      await this.store.request(cards().startNotificationSetting());
    }
  }
}
