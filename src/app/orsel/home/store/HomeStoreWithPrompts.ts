import { AppWideController } from '@orsel/appwide/AppWideController';
import type { Announcement } from '@orsel/cloud/api/answers/account';
import { CardController } from '@orsel/devices/CardController';
import { notifications } from '@orsel/foundation/constants/notifications';
import { logFault } from '@orsel/foundation/log/logFault';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { tellNewerApp } from '@orsel/framework/appversion/newerApp';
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

  /** At a start there may be several things to tell: each waits until nothing else is open. */
  private whenCalm(tell: () => void) {
    this.told = this.told
      .then(() => when(() => this.hasEnded || overlayStack.overlays.length === 0))
      .then(() => {
        if (!this.hasEnded) {
          runInAction(tell);
        }
      })
      // The others are told all the same.
      .catch((fault) => logFault('The home screen could not tell something', fault));
  }

  protected checkNewerApp() {
    const app = AppWideController.getInstance();
    this.request(app.checkAPPUpgradeV2(true), (check) =>
      this.whenCalm(() => tellNewerApp(this.pageView, check)),
    );
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`. */
  protected fetchAnnouncements(type: number) {
    this.request(CardController.getInstance().getAnnouncementList(type), (announcements) => {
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
    this.request(CardController.getInstance().checkAllowNotification(), (isAllowed) => {
      if (isAllowed === false) {
        this.whenCalm(() => this.askForNotifications());
      }
    });
  }

  private askForNotifications() {
    const { appVersion } = device;
    const countFromAnew = () =>
      globalSettingDao.setAPPOpenNotificationPageDialogCount(0, appVersion);
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('cardHomePage.openNotificationPopContent'),
      canBtnTxt: strings('common.cancelTxt'),
      canBtnOnPress: countFromAnew,
      confirmBtnTxt: strings('cardHomePage.openNotificationPopConfirmButtonTitle'),
      confirmBtnOnPress: () => {
        countFromAnew();
        this.request(CardController.getInstance().startNotificationSetting());
      },
    });
  }
}
