import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { themes as constants } from '@orsel/foundation/constants/themes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { tellLockOffline, tellLockSleeps } from '@orsel/framework/failures/keepAlive';
import { leaveLostLock } from '@orsel/framework/lock/lostAccess';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { ThemeResult } from '@orsel/generallock/records/ThemeResult';
import { strings } from '@orsel/i18n/strings';
import { observable, runInAction } from 'mobx';
import type { UserOfLock } from '../LockAndUser';
import { Pace } from '../RateLimiter';
import { isExplained, tellFailed } from '../refusals';
import { orderText } from '../ThemeReport';
import { switchOf, type ThemeChoice } from '../themeRules';
import type { UserThemes } from '../UserThemes';

const { ENABLE_USER_THEME, DISABLE_USER_THEME } = constants.THEME_OPERATE_RECORD_TYPE;
const { REVOCATION_DISABLE_THEME, REVOCATION_ENABLE_THEME } =
  constants.THEME_REVOCATION_OPERATE_TYPE;

type LockState = 'awake' | 'asleep' | 'offline';

/** By the refusal of a lock that can't be reached. */
const stateAfter: Readonly<Record<number, LockState | undefined>> = {
  [DomainType.NOT_OPEN_KEEPALIVE]: 'asleep',
  [DomainType.OPEN_KEEPALIVE_NOT_ONLINE]: 'offline',
};

/** By which a user gets a theme at all. */
export class ThemeSwitch {
  /** Whether the lock hears of a change at once. */
  @observable accessor lockState: LockState = 'awake';
  private readonly pace = new Pace();
  private found: Promise<void> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly themes: UserThemes,
    private readonly user: UserOfLock,
  ) {}

  /** A lock falls asleep and wakes up while the screen is open. */
  look(): void {
    if (this.user.lockInfo.customThemeNeedDeviceKeepAlive) {
      this.found = this.findLockState();
    }
  }

  private async findLockState() {
    const { failure } = await generalLocks().checkKeepAlive(this.user.lockInfo);
    runInAction(() => {
      // Any other failure says nothing of the lock, and whoever presses is answered by the lock itself.
      this.lockState = stateAfter[failure?.requestType ?? 0] ?? 'awake';
    });
  }

  /** `mayChange` tells the user why not. */
  async press(mayChange: () => boolean): Promise<void> {
    await this.found;
    const { store, themes, lockState } = this;
    const { pageView } = store;
    const known = themes.value;
    if (store.isLeft) {
      return;
    }
    if (lockState === 'asleep') {
      tellLockSleeps(pageView);
    } else if (lockState === 'offline') {
      tellLockOffline(pageView);
    } else if (known?.userDetail && mayChange()) {
      if (!this.pace.takeStep()) {
        pageView.showHUDMessage(strings('customThemeInfoPage.themeOptTooFrequently'));
        return;
      }
      const take = themes.awaitAnswer();
      await store.order(this.turn(known.userDetail), {
        done: this.turnedText(known.userDetail),
        take: (userDetail) => userDetail !== undefined && take({ ...known, userDetail }),
        onFailure: (failure) => this.onRefused(failure),
        delay: 500,
        message: strings('customThemeInfoPage.themeModifying'),
      });
    }
  }

  /** What the lock has not heard of yet is taken back. */
  private turn(choice: ThemeChoice) {
    const { lockInfo, userInfo } = this.user;
    const { isOn, isOnItsWay } = switchOf(choice);
    const former = isOn ? REVOCATION_ENABLE_THEME : REVOCATION_DISABLE_THEME;
    return isOnItsWay
      ? generalLocks().revocationCustomThemeStatus(lockInfo, userInfo, former)
      : generalLocks().changeCustomThemeStatus(lockInfo, userInfo, !isOn);
  }

  /** The same in words. */
  private turnedText(choice: ThemeChoice): string {
    const { isOn, isOnItsWay } = switchOf(choice);
    const isAboutEnabling = isOnItsWay ? isOn : !isOn;
    return orderText(
      isAboutEnabling ? ENABLE_USER_THEME : DISABLE_USER_THEME,
      isOnItsWay ? ThemeResult.TAKEN_BACK : ThemeResult.ASKED,
      this.user.userInfo.userName,
    );
  }

  private onRefused(failure: BaseException) {
    const { pageView } = this.store;
    switch (Number(failure.code)) {
      case errorCodes.ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME:
        tellAndLeave(pageView, {
          headerTitle: strings('common.tipTxt'),
          content: strings('customThemeInfoPage.themeNotSupportTitle'),
        });
        break;
      case errorCodes.ERROR_HTTP_NOTI_NOT_EXIST:
        pageView.showHUDMessage(strings('customThemeInfoPage.themeProcessingTitle'));
        break;
      case errorCodes.ERROR_HTTP_USER_NOT_AUTH:
        leaveLostLock(pageView);
        break;
      default:
        if (!isExplained(failure)) {
          tellFailed(pageView, failure);
        }
    }
  }
}
