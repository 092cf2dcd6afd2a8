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
import type { LiveUserThemes } from '../LiveUserThemes';
import type { LockAndUser } from '../LockAndUser';
import { RateLimiter } from '../RateLimiter';
import { themeRequestText } from '../ThemeReport';
import { hasErrorPopup, showDefaultThemeError } from '../themeErrors';
import { getThemeSwitch, type ThemeChoice } from '../themeRules';

const { ENABLE_USER_THEME, DISABLE_USER_THEME } = constants.THEME_OPERATE_RECORD_TYPE;
// "Revocation" cancels a change that the lock hasn't received yet.
const { REVOCATION_DISABLE_THEME, REVOCATION_ENABLE_THEME } =
  constants.THEME_REVOCATION_OPERATE_TYPE;

type LockState = 'awake' | 'asleep' | 'offline';

/** Keyed by the `requestType` of a failed keep-alive check. */
const lockStateByRequestType: Readonly<Record<number, LockState | undefined>> = {
  [DomainType.NOT_OPEN_KEEPALIVE]: 'asleep',
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: 'offline',
};

/** Turns the theme of a user on or off. */
export class ThemeSwitch {
  /** The switch only works while the lock is awake. Always 'awake' for models that don't require this. */
  @observable accessor lockState: LockState = 'awake';
  private readonly rateLimiter = new RateLimiter();
  private lockStateRequest: Promise<void> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly themes: LiveUserThemes,
    private readonly lockAndUser: LockAndUser,
  ) {}

  refreshLockReachability(): void {
    if (this.lockAndUser.lockInfo.customThemeNeedDeviceKeepAlive) {
      this.lockStateRequest = this.fetchLockState();
    }
  }

  private async fetchLockState() {
    const { failure } = await generalLocks().checkKeepAlive(this.lockAndUser.lockInfo);
    runInAction(() => {
      // Other failures say nothing about the lock. If it is unreachable, the change itself will fail.
      this.lockState = lockStateByRequestType[failure?.requestType ?? 0] ?? 'awake';
    });
  }

  /** `checkPermission` returns false, and shows an error, if the user can't change this theme. */
  async press(checkPermission: () => boolean): Promise<void> {
    await this.lockStateRequest;
    const { store, themes, lockState } = this;
    const { pageView } = store;
    const currentThemes = themes.value;
    if (store.hasUserLeft) {
      return;
    }
    if (lockState === 'asleep') {
      showLockAsleep(pageView);
    } else if (lockState === 'offline') {
      showLockOffline(pageView);
    } else if (currentThemes?.userDetail && checkPermission()) {
      if (!this.rateLimiter.tryAcquire()) {
        pageView.showHUDMessage(strings('customThemeInfoPage.themeOptTooFrequently'));
        return;
      }
      const handleResponse = themes.createResponseHandler();
      await store.submitChange(this.sendToggle(currentThemes.userDetail), {
        messageIfUserLeft: this.toggleText(currentThemes.userDetail),
        // `userDetail` is undefined if it couldn't be reloaded after the change.
        onSuccess: (userDetail) =>
          userDetail !== undefined && handleResponse({ ...currentThemes, userDetail }),
        onFailure: (failure) => this.handleFailure(failure),
        delay: 500,
        message: strings('customThemeInfoPage.themeModifying'),
      });
    }
  }

  /** Sends a change to the lock, or cancels one that the lock hasn't received yet. */
  private sendToggle(choice: ThemeChoice) {
    const { lockInfo, userInfo } = this.lockAndUser;
    const { isOn, isPending } = getThemeSwitch(choice);
    // While a change is pending, `isOn` is already the new state.
    const pendingChange = isOn ? REVOCATION_ENABLE_THEME : REVOCATION_DISABLE_THEME;
    return isPending
      ? generalLocks().revocationCustomThemeStatus(lockInfo, userInfo, pendingChange)
      : generalLocks().changeCustomThemeStatus(lockInfo, userInfo, !isOn);
  }

  private toggleText(choice: ThemeChoice): string {
    const { isOn, isPending } = getThemeSwitch(choice);
    const isEnabling = isPending ? isOn : !isOn;
    return themeRequestText(
      isEnabling ? ENABLE_USER_THEME : DISABLE_USER_THEME,
      isPending ? ThemeResult.CANCELLED : ThemeResult.PENDING,
      this.lockAndUser.userInfo.userName,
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
      // The lock has already received the change, so it can't be cancelled any more.
      case errorCodes.ERROR_HTTP_NOTI_NOT_EXIST:
        pageView.showHUDMessage(strings('customThemeInfoPage.themeProcessingTitle'));
        break;
      case errorCodes.ERROR_HTTP_USER_NOT_AUTH:
        goHomeAfterAccessLost(pageView);
        break;
      default:
        if (!hasErrorPopup(failure)) {
          showDefaultThemeError(pageView, failure);
        }
    }
  }
}
