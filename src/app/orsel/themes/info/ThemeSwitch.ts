import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { themes as constants } from '@orsel/foundation/constants/themes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { showLockAsleep, showLockOffline } from '@orsel/framework/failures/keepAlive';
import { goHomeAfterAccessLost } from '@orsel/framework/lock/lostAccess';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { strings } from '@orsel/i18n/strings';
import { observable, runInAction } from 'mobx';
import type { LockAndUser } from '../LockAndUser';
import { RateLimiter } from '../RateLimiter';
import { isHandledElsewhere, showThemeFailure } from '../refusals';
import { themeRequestText } from '../ThemeReport';
import { getThemeSwitch, type ThemeChoice } from '../themeRules';
import type { UserThemes } from '../UserThemes';

const { ENABLE_USER_THEME, DISABLE_USER_THEME } = constants.THEME_OPERATE_RECORD_TYPE;
const { REVOCATION_DISABLE_THEME, REVOCATION_ENABLE_THEME } =
  constants.THEME_REVOCATION_OPERATE_TYPE;

type LockState = 'awake' | 'asleep' | 'offline';

/** By the refusal of a lock that can't be reached. */
const lockStateByRefusal: Readonly<Record<number, LockState | undefined>> = {
  [DomainType.NOT_OPEN_KEEPALIVE]: 'asleep',
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: 'offline',
};

/** By which a user gets a theme at all. */
export class ThemeSwitch {
  /** Whether the lock hears of a change at once. */
  @observable accessor lockState: LockState = 'awake';
  private readonly rateLimiter = new RateLimiter();
  private lockStateRequest: Promise<void> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly themes: UserThemes,
    private readonly user: LockAndUser,
  ) {}

  /** A lock falls asleep and wakes up while the screen is open. */
  refreshLockState(): void {
    if (this.user.lockInfo.customThemeNeedDeviceKeepAlive) {
      this.lockStateRequest = this.fetchLockState();
    }
  }

  private async fetchLockState() {
    const { failure } = await generalLocks().checkKeepAlive(this.user.lockInfo);
    runInAction(() => {
      // Any other failure says nothing of the lock, and whoever presses is answered by the lock itself.
      this.lockState = lockStateByRefusal[failure?.requestType ?? 0] ?? 'awake';
    });
  }

  /** `mayChange` tells the user why not. */
  async press(checkPermission: () => boolean): Promise<void> {
    await this.lockStateRequest;
    const { store, themes, lockState } = this;
    const { pageView } = store;
    const known = themes.value;
    if (store.hasUserLeft) {
      return;
    }
    if (lockState === 'asleep') {
      showLockAsleep(pageView);
    } else if (lockState === 'offline') {
      showLockOffline(pageView);
    } else if (known?.userDetail && checkPermission()) {
      if (!this.rateLimiter.tryAcquire()) {
        pageView.showHUDMessage(strings('customThemeInfoPage.themeOptTooFrequently'));
        return;
      }
      const take = themes.createAnswerHandler();
      await store.submitChange(this.sendToggle(known.userDetail), {
        messageIfUserLeft: this.toggleText(known.userDetail),
        onSuccess: (userDetail) => userDetail !== undefined && take({ ...known, userDetail }),
        onFailure: (failure) => this.handleFailure(failure),
        delay: 500,
        message: strings('customThemeInfoPage.themeModifying'),
      });
    }
  }

  /** What the lock has not heard of yet is taken back. */
  private sendToggle(choice: ThemeChoice) {
    const { lockInfo, userInfo } = this.user;
    const { isOn, isPending } = getThemeSwitch(choice);
    const former = isOn ? REVOCATION_ENABLE_THEME : REVOCATION_DISABLE_THEME;
    return isPending
      ? generalLocks().revocationCustomThemeStatus(lockInfo, userInfo, former)
      : generalLocks().changeCustomThemeStatus(lockInfo, userInfo, !isOn);
  }

  /** The same in words. */
  private toggleText(choice: ThemeChoice): string {
    const { isOn, isPending } = getThemeSwitch(choice);
    const isAboutEnabling = isPending ? isOn : !isOn;
    return themeRequestText(
      isAboutEnabling ? ENABLE_USER_THEME : DISABLE_USER_THEME,
      isPending ? ThemeResult.CANCELLED : ThemeResult.PENDING,
      this.user.userInfo.userName,
    );
  }

  private handleFailure(failure: BaseException) {
    const { pageView } = this.store;
    switch (Number(failure.code)) {
      case errorCodes.ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME:
        showPopupAndGoBack(pageView, {
          headerTitle: strings('common.tipTxt'),
          content: strings('customThemeInfoPage.themeNotSupportTitle'),
        });
        break;
      case errorCodes.ERROR_HTTP_NOTI_NOT_EXIST:
        pageView.showHUDMessage(strings('customThemeInfoPage.themeProcessingTitle'));
        break;
      case errorCodes.ERROR_HTTP_USER_NOT_AUTH:
        goHomeAfterAccessLost(pageView);
        break;
      default:
        if (!isHandledElsewhere(failure)) {
          showThemeFailure(pageView, failure);
        }
    }
  }
}
