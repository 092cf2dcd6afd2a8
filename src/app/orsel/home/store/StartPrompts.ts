import { appWide } from '@orsel/appwide/AppWideController';
import type { Announcement } from '@orsel/cloud/api/responses/account';
import { cards } from '@orsel/devices/CardController';
import { notifications } from '@orsel/foundation/constants/notifications';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import { Config } from '@orsel/foundation/session/Config';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { showAppUpgrade } from '@orsel/framework/appversion/appUpgradeCheck';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { runInAction, when } from 'mobx';
import { announcementText } from './announcementText';
import { requestWithRetry } from './requestWithRetry';

const { GENERAL, DEVICE_KEY_STRONG_ALERT } = notifications.CARD_ANNOUNCEMENT_TYPE;
const ONCE_FOR_EACH_USER = 1;

/** What the app has to tell or to ask when it starts. */
export class StartPrompts {
  private promptQueue = Promise.resolve();
  private readonly requestedTypes = new Set<number>();
  /** The first one is on show. */
  private announcementList: readonly Announcement[] = [];

  constructor(private readonly store: BasePageStore) {}

  begin() {
    const { store } = this;
    const config = Config.getInstance();
    if (!config.getHasRequestAnnouncement()) {
      this.fetchAnnouncements(GENERAL, () => config.setHasRequestAnnouncement(true));
    }
    requestWithRetry(
      store,
      () => appWide().checkAPPUpgradeV2(true),
      (check) => this.enqueuePrompt(() => showAppUpgrade(store.pageView, check)),
    );
    requestWithRetry(
      store,
      () => appWide().checkDeviceKeyIsComplete(),
      (lost) => {
        if (lost !== 0) {
          this.enqueuePrompt(() => store.pageView.toLostKeyAlertPage());
        }
      },
    );
  }

  /** For somebody with a lock that is still bound the old way. */
  warnAboutLegacyBinding() {
    const config = Config.getInstance();
    if (!config.getHasRequestDeviceKeyStrongAlert()) {
      this.fetchAnnouncements(DEVICE_KEY_STRONG_ALERT, () =>
        config.setHasRequestDeviceKeyStrongAlert(true),
      );
    }
  }

  /** At a start there may be several things to tell, and a visitor: each waits until nothing else is open. */
  private enqueuePrompt(tell: () => void) {
    const canShow = () => this.store.isFocused && overlayStack.overlays.length === 0;
    this.promptQueue = this.promptQueue
      .then(() => when(() => this.store.isUnmounted || canShow()))
      .then(() => {
        if (!this.store.isUnmounted) {
          runInAction(tell);
        }
      })
      // The others are told all the same.
      .catch((error) => logUnexpectedError('The home screen could not tell something', error));
  }

  /** `type`: a `CARD_ANNOUNCEMENT_TYPE`, each of which is asked for once. `note` runs when they have come. */
  private fetchAnnouncements(type: number, onFetched: () => void) {
    if (this.requestedTypes.has(type)) {
      return;
    }
    this.requestedTypes.add(type);
    const ask = () => cards().getAnnouncementList(type);
    requestWithRetry(this.store, ask, (announcements) => {
      onFetched();
      this.announcementList = [
        ...this.announcementList,
        ...announcements.filter((one) => announcementText(one) !== ''),
      ];
      this.enqueuePrompt(() => this.showAnnouncement());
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
        this.enqueuePrompt(() => this.showAnnouncement());
      },
    });
  }

  checkNotifications() {
    const onSuccess = (isAllowed?: boolean) => {
      if (isAllowed === false) {
        this.enqueuePrompt(() => this.promptForNotifications());
      }
    };
    this.store.request(cards().checkAllowNotification(), {
      onSuccess,
      isUserInitiated: false,
    });
  }

  private async promptForNotifications() {
    const isConfirmed = await confirm(this.store.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardHomePage.openNotificationPopContent'),
      confirmBtnTxt: strings('cardHomePage.openNotificationPopConfirmButtonTitle'),
    });
    // Whoever has answered is not asked again for a while.
    globalSettingDao.setAPPOpenNotificationPageDialogCount(0, device.appVersion);
    if (isConfirmed) {
      await this.store.request(cards().startNotificationSetting());
    }
  }
}
