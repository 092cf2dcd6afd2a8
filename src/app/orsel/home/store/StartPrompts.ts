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

/** Shows popups after the app has started: upgrades, announcements, lost keys, notification permission. */
export class StartPrompts {
  private promptQueue = Promise.resolve();
  private readonly requestedTypes = new Set<number>();
  /** Announcements that the user hasn't confirmed yet. */
  private announcementList: readonly Announcement[] = [];

  constructor(private readonly store: BasePageStore) {}

  start() {
    const { store } = this;
    const config = Config.getInstance();
    if (!config.getHasRequestAnnouncement()) {
      this.fetchAnnouncements(GENERAL, () => config.setHasRequestAnnouncement(true));
    }
    requestWithRetry(
      store,
      // `true`: the check is automatic, so it skips an update that the user has postponed.
      () => appWide().checkAPPUpgradeV2(true),
      (check) => this.enqueuePrompt(() => showAppUpgrade(store.pageView, check)),
    );
    requestWithRetry(
      store,
      () => appWide().checkDeviceKeyIsComplete(),
      (status) => {
        // 0: no key is missing.
        if (status !== 0) {
          this.enqueuePrompt(() => store.pageView.toLostKeyAlertPage());
        }
      },
    );
  }

  /** Warns about locks that should be added again, although they still accept this phone. */
  warnAboutLegacyBinding() {
    const config = Config.getInstance();
    if (!config.getHasRequestDeviceKeyStrongAlert()) {
      this.fetchAnnouncements(DEVICE_KEY_STRONG_ALERT, () =>
        config.setHasRequestDeviceKeyStrongAlert(true),
      );
    }
  }

  /** Queues a popup until the home screen is focused and no other overlay is open. */
  private enqueuePrompt(show: () => void) {
    const canShow = () => this.store.isFocused && overlayStack.overlays.length === 0;
    this.promptQueue = this.promptQueue
      .then(() => when(() => this.store.isUnmounted || canShow()))
      .then(() => {
        if (!this.store.isUnmounted) {
          runInAction(show);
        }
      })
      .catch((error) => logUnexpectedError('A prompt of the home screen failed', error));
  }

  /** `type`: one of `CARD_ANNOUNCEMENT_TYPE`. */
  private fetchAnnouncements(type: number, onFetched: () => void) {
    if (this.requestedTypes.has(type)) {
      return;
    }
    this.requestedTypes.add(type);
    const fetch = () => cards().getAnnouncementList(type);
    requestWithRetry(this.store, fetch, (announcements) => {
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

  checkNotificationPermission() {
    // `isAllowed` is undefined if the user was prompted recently.
    const onSuccess = (isAllowed?: boolean) => {
      if (isAllowed === false) {
        this.enqueuePrompt(() => this.promptForNotifications());
      }
    };
    this.store.request(cards().checkAllowNotification(), {
      onSuccess,
      isBackground: true,
    });
  }

  private async promptForNotifications() {
    const isConfirmed = await confirm(this.store.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('cardHomePage.openNotificationPopContent'),
      confirmBtnTxt: strings('cardHomePage.openNotificationPopConfirmButtonTitle'),
    });
    // Resets the counter of `checkAllowNotification`, so that this popup doesn't appear again soon.
    globalSettingDao.setAPPOpenNotificationPageDialogCount(0, device.appVersion);
    if (isConfirmed) {
      await this.store.request(cards().startNotificationSetting());
    }
  }
}
