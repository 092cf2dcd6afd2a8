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

/** Seconds that an idle user has to prevent the exit from management mode. */
const MANAGE_TIME_OUT_POP_COUNT = 10;
/** Seconds until the app exits management mode because the lock updates its firmware. */
const MANAGE_UPDATE_RESULT_POP_COUNT = 5;
/** The `updateType` for which the popup says "upgrade" instead of "update". */
const UPGRADE = 1;
/** Gives the device time to receive the last command before the screen closes. */
const EXIT_DELAY_MS = 200;

export interface WaitingOptions<Answer = unknown> {
  /** Text of the loading indicator. */
  message?: string;
  /** True if the screen shows the pending state itself, e.g. on a switch. */
  hasOwnIndicator?: boolean;
  /** True to show neither a loading indicator nor a failure. */
  isBackground?: boolean;
  /** Shown if the device doesn't answer. */
  timeoutMessage?: string;
  /** The result of a change, shown if the user has stopped waiting for it. */
  messageIfUserLeft?: MessageIfUserLeft<Answer>;
  /** Called when the user cancels the wait. */
  onDismiss?: () => void;
}

/** Base class of the stores of screens that manage a lock or a sanitizer. */
export abstract class ManagementStore<
  View extends BaseComponent = BaseComponent,
> extends BasePageStore<View> {
  private readonly anyManagementScreen = anyManagementScreen(this);
  private readonly popup = new CountdownPopup(this, this.anyManagementScreen);

  /** Tells the device that the user is leaving. */
  protected abstract leaveDevice(): void;
  /** Tells the device that the user is still active. */
  protected abstract sendHeartbeat(): void;

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    registerManagementScreen(this);
  }

  /** Shows a popup on whichever screen of the device is open. */
  showOnManagementScreens(options: WarnPopupOptions): void {
    this.popup.show(options);
  }

  /**
   * Asks an idle user whether to continue, and exits after a countdown. `overdue`: milliseconds by which the
   * prompt is late because the app was suspended.
   */
  superOnShowManageTimeOutPop(overdue = 0): void {
    if (overdue > MANAGE_TIME_OUT_POP_COUNT * 1000) {
      this.exitUnattended();
      return;
    }
    let lastCount = 0;
    this.popup.start(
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
      // If the last number shown was higher than 2, the app was in the background, so the user missed the
      // countdown.
      () =>
        this.anyManagementScreen.isFocused && lastCount <= 2
          ? this.exitManage()
          : this.exitUnattended(),
    );
  }

  /** For users who couldn't see the countdown. The message stays until they return. */
  private exitUnattended(): void {
    this.leaveDevice();
    this.showOnManagementScreens({
      warnIcon: timeOutIcon,
      content: strings('common.manageModeEndedContent'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.pageView.resetMainPage(),
    });
  }

  /** Called when the lock starts to update its firmware and can't be managed any more. */
  superOnShowLockUpdateResultPop(updateType: number): void {
    const word =
      updateType === UPGRADE
        ? strings('common.lockUpdatePopUpgradeTitle')
        : strings('common.lockUpdatePopUpdateTitle');
    this.popup.start(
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

  exitManage(): void {
    const { pageView } = this;
    this.popup.hide();
    pageView.hidenPwdView();
    pageView.hidenWarnPopup();
    this.leaveDevice();
    this.runAfter(EXIT_DELAY_MS, () => pageView.resetMainPage());
  }

  /**
   * Waits for the answer of the device, and shows a failure. Resolves with undefined after a failure or if
   * the user cancels.
   */
  async waitForAnswer<Answer>(
    operation: Operation<Answer>,
    {
      message,
      hasOwnIndicator,
      isBackground = false,
      timeoutMessage,
      messageIfUserLeft,
      onDismiss,
    }: WaitingOptions<Answer> = {},
  ): Promise<Answer | undefined> {
    const showsLoading = !isBackground && !hasOwnIndicator;
    const answer = this.request(explainTimeout(operation, timeoutMessage), {
      isBackground: !showsLoading,
      shouldSkipToast: isBackground,
      messageIfUserLeft,
    });
    return showsLoading
      ? this.showLoadingWhile(answer, {
          message,
          // Only changes have this message. A change can't be undone after it was sent.
          isUncancellable: messageIfUserLeft !== undefined,
          onDismiss,
        })
      : answer;
  }

  override showLoadingWhile<Answer>(work: Promise<Answer>, options: LoadingOptions = {}) {
    return super.showLoadingWhile(work, {
      ...options,
      message: options.message ?? this.defaultLoadingMessage,
    });
  }

  /** Also shown while the phone is offline, because nearby devices need no network. */
  protected get defaultLoadingMessage(): string | undefined {
    return strings('common.hubLoadingTitle');
  }
}

/** Adds the message to a failure that has none. `request` would otherwise show a general one. */
async function explainTimeout<Answer>(operation: Operation<Answer>, message?: string) {
  const outcome = await operation;
  if (message && outcome.failure && !outcome.failure.displayMessage) {
    outcome.failure.setDisplayMessage(message);
  }
  return outcome;
}
