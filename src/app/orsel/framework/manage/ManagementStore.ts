import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { BasePageStore } from '../BasePageStore';
import type { WarnPopupOptions } from '../dialogs/WarnPopup';
import type { MessageIfUserLeft } from '../failures/showFailure';
import type { LoadingOptions } from '../hud/LoadingOptions';
import { CountdownPopup } from './CountdownPopup';
import { anyManagementScreen, registerManagementScreen } from './managementScreens';
import { timeOutIcon } from './timeOutIcon';

/** Seconds that the user has before the management mode ends. */
const MANAGE_TIME_OUT_POP_COUNT = 10;
const MANAGE_UPDATE_RESULT_POP_COUNT = 5;
const UPGRADE = 1;
/** Milliseconds between the last command to the device and the way home. */
const EXIT_DELAY_MS = 200;

export interface WaitingOptions<Answer = unknown> {
  /** What the user reads meanwhile. */
  message?: string;
  /** The screen itself shows that it waits, on a switch for example: no loading indicator. */
  hasOwnIndicator?: boolean;
  /** False for what the user hasn't pressed for: they hear nothing of a failure. */
  isUserInitiated?: boolean;
  /** What the user reads when no answer comes and no failure has words of its own. */
  timeoutMessage?: string;
  /** For an order: what it has done, for whoever doesn't wait for that. */
  messageIfUserLeft?: MessageIfUserLeft<Answer>;
  /** Runs when they stop waiting. */
  onDismiss?: () => void;
}

/** Base of the stores of screens on which a device is managed, be it a lock or a sanitizer. */
export abstract class ManagementStore<
  View extends BaseComponent = BaseComponent,
> extends BasePageStore<View> {
  private readonly anyManagementScreen = anyManagementScreen(this);
  private readonly countdown = new CountdownPopup(this, this.anyManagementScreen);

  /** Tells the device that the phone leaves it. */
  protected abstract leaveDevice(): void;
  /** Tells the device that the user is still there. */
  protected abstract sendHeartbeat(): void;

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    registerManagementScreen(this);
  }

  /** For news of the device: on whichever of its screens the user is. */
  showOnManagementScreens(news: WarnPopupOptions): void {
    this.countdown.show(news);
  }

  /**
   * Nothing has been done for a long time: asks whether to go on, and leaves without an answer. `overdue` are
   * the milliseconds by which the question comes too late.
   */
  superOnShowManageTimeOutPop(overdue = 0): void {
    if (overdue > MANAGE_TIME_OUT_POP_COUNT * 1000) {
      this.exitUnattended();
      return;
    }
    let lastCount = 0;
    this.countdown.start(
      MANAGE_TIME_OUT_POP_COUNT,
      (count) => {
        lastCount = count;
        return {
          warnIcon: timeOutIcon,
          content: strings('common.exitManageModeContent', { count }),
          canBtnTxt: strings('common.exitManageModeExitButtonTitle'),
          canBtnOnPress: () => this.exitManage(),
          confirmBtnTxt: strings('common.exitManageModeContinueButtonTitle'),
          confirmBtnColor: COLOR.COLOR_2550F7,
          confirmBtnOnPress: () => this.sendHeartbeat(),
        };
      },
      // Behind other apps the seconds go by unseen. A busy phone leaves out one at the most.
      () =>
        this.anyManagementScreen.isFocused && lastCount <= 2
          ? this.exitManage()
          : this.exitUnattended(),
    );
  }

  /** Whoever was with a visitor, or in another app, has read no question: they are told when they are back. */
  private exitUnattended(): void {
    this.leaveDevice();
    this.showOnManagementScreens({
      warnIcon: timeOutIcon,
      content: strings('common.manageModeEndedContent'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.pageView.resetMainPage(),
    });
  }

  /** The lock fetches new firmware, `updateType` 1 for an upgrade, and can't be managed meanwhile. */
  superOnShowLockUpdateResultPop(updateType: number): void {
    const word =
      updateType === UPGRADE
        ? strings('common.lockUpdatePopUpgradeTitle')
        : strings('common.lockUpdatePopUpdateTitle');
    this.countdown.start(
      MANAGE_UPDATE_RESULT_POP_COUNT,
      (count) => ({
        content: strings('common.lockUpdatePopContentTitle', {
          updateType1: word,
          updateType2: word,
          count,
        }),
        confirmBtnTxt: strings('common.lockUpdatePopConfirmButtonTitle'),
        confirmBtnOnPress: () => this.exitManage(),
      }),
      () => this.exitManage(),
    );
  }

  /** Ends the management and leads to the main page, whether or not the device still hears it. */
  exitManage(): void {
    const { pageView } = this;
    this.countdown.end();
    pageView.hidenPwdView();
    pageView.hidenWarnPopup();
    this.leaveDevice();
    this.runAfter(EXIT_DELAY_MS, () => pageView.resetMainPage());
  }

  /**
   * Waits for what the device answers. It gives nothing when no answer comes, and then the user knows, or when
   * they don't want to wait any more.
   */
  async waitForAnswer<Answer>(
    question: Operation<Answer>,
    {
      message,
      hasOwnIndicator,
      isUserInitiated = true,
      timeoutMessage,
      messageIfUserLeft,
      onDismiss,
    }: WaitingOptions<Answer> = {},
  ): Promise<Answer | undefined> {
    const hearing = this.request(question, {
      onFailure: ({ displayMessage }) => {
        if (isUserInitiated && timeoutMessage && !displayMessage) {
          this.pageView.showHUDMessage(timeoutMessage);
        }
      },
      // Without an indicator nobody can mean it when they give up something else.
      isUserInitiated: isUserInitiated && !hasOwnIndicator,
      shouldSkipToast: !isUserInitiated,
      messageIfUserLeft,
    });
    return isUserInitiated && !hasOwnIndicator
      ? this.showLoadingWhile(hearing, {
          message,
          isUncancellable: messageIfUserLeft !== undefined,
          onDismiss,
        })
      : hearing;
  }

  override showLoadingWhile<Answer>(work: Promise<Answer>, options: LoadingOptions = {}) {
    return super.showLoadingWhile(work, {
      ...options,
      message: options.message ?? this.defaultLoadingMessage,
    });
  }

  /** A device nearby needs no network, so the indicator doesn't say that there is none. */
  protected get defaultLoadingMessage(): string | undefined {
    return strings('common.hubLoadingTitle');
  }
}
