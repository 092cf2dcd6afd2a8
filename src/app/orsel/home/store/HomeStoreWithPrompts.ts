import { appWide } from '@orsel/appwide/AppWideController';
import type { UpgradeCheck } from '@orsel/appwide/appUpgrade';
import type { Announcement } from '@orsel/cloud/api/answers/account';
import { cards } from '@orsel/devices/CardController';
import { notifications } from '@orsel/foundation/constants/notifications';
import { logFault } from '@orsel/foundation/log/logFault';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { tellNewerApp } from '@orsel/framework/appversion/newerApp';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { runInAction, when } from 'mobx';
import { announcementText } from './announcementText';
import { HomeStoreWithNotices } from './HomeStoreWithNotices';

const { DEVICE_KEY_STRONG_ALERT } = notifications.CARD_ANNOUNCEMENT_TYPE;
const ONCE_FOR_EACH_USER = 1;

/** What the app has to tell or to ask when it starts. */
export abstract class HomeStoreWithPrompts extends HomeStoreWithNotices {
  private told = Promise.resolve();
  /** The first one is on show. */
  private announcementList: readonly Announcement[] = [];

  /** At a start there may be several things to tell, and a visitor: each waits until nothing else is open. */
  protected whenCalm(tell: () => void) {
    const isCalm = () => this.isInFront && overlayStack.overlays.length === 0;
    this.told = this.told
      .then(() => when(() => this.hasEnded || isCalm()))
      .then(() => {
        if (!this.hasEnded) {
          runInAction(tell);
        }
      })
      // The others are told all the same.
      .catch((fault) => logFault('The home screen could not tell something', fault));
  }

  protected checkNewerApp() {
    const tell = (check?: UpgradeCheck) => this.whenCalm(() => tellNewerApp(this.pageView, check));
    this.request(appWide().checkAPPUpgradeV2(true), { take: tell, isAsked: false });
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`. */
  protected fetchAnnouncements(type: number) {
    const take = (announcements: readonly Announcement[]) => {
      this.announcementList = [
        ...this.announcementList,
        ...announcements.filter((one) => announcementText(one) !== ''),
      ];
      this.whenCalm(() => this.showAnnouncement());
    };
    this.request(cards().getAnnouncementList(type), { take, isAsked: false });
  }

  private showAnnouncement() {
    const [announcement] = this.announcementList;
    if (!announcement) {
      return;
    }
    const { id, type, promptType } = announcement;
    this.pageView.showAnnouncementPopup({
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

  protected checkNotifications() {
    const take = (isAllowed?: boolean) => {
      if (isAllowed === false) {
        this.whenCalm(() => this.askForNotifications());
      }
    };
    this.request(cards().checkAllowNotification(), { take, isAsked: false });
  }

  private async askForNotifications() {
    const isWanted = await askWhether(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardHomePage.openNotificationPopContent'),
      confirmBtnTxt: strings('cardHomePage.openNotificationPopConfirmButtonTitle'),
    });
    // Whoever has answered is not asked again for a while.
    globalSettingDao.setAPPOpenNotificationPageDialogCount(0, device.appVersion);
    if (isWanted) {
      await this.request(cards().startNotificationSetting());
    }
  }
}
