import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import type { BaseComponent } from '../BaseComponent';
import { BasePageStore } from '../BasePageStore';
import { CountdownPopup } from './CountdownPopup';
import { timeOutIcon } from './timeOutIcon';

/** Seconds that the user has before the management mode ends. */
const MANAGE_TIME_OUT_POP_COUNT = 10;
const MANAGE_UPDATE_RESULT_POP_COUNT = 5;
const UPGRADE = 1;
/** Milliseconds between the last command to the device and the way home. */
const FAREWELL = 200;
/** Milliseconds in which a device answers, if it does. */
const PATIENCE = 10_000;

export interface AnswerOptions {
  /** Milliseconds, for what takes the device longer than most. */
  patience?: number;
  /** What the user reads meanwhile. */
  message?: string;
  /** The screen itself shows that it waits, on a switch for example: no loading indicator. */
  isShown?: boolean;
  /** Not every device answers: its silence is no failure. */
  isOptional?: boolean;
  /** What the user reads when no answer comes and no failure has words of its own. */
  silence?: string;
  /** Once this has ended, nobody waits any more. */
  giveUp?: Promise<unknown>;
}

/** Base of the stores of screens on which a device is managed, be it a lock or a sanitizer. */
export abstract class ManagementStore<
  View extends BaseComponent = BaseComponent,
> extends BasePageStore<View> {
  private readonly countdown = new CountdownPopup(this);

  /** Tells the device that the phone leaves it. */
  protected abstract leaveDevice(): void;
  /** Tells the device that the user is still there. */
  protected abstract stayWithDevice(): void;

  /** Nothing has been done for a long time: asks whether to go on, and leaves without an answer. */
  superOnShowManageTimeOutPop(): void {
    this.countdown.start(
      MANAGE_TIME_OUT_POP_COUNT,
      (count) => ({
        warnIcon: timeOutIcon,
        content: strings('common.exitManageModeContent', { count }),
        canBtnTxt: strings('common.exitManageModeExitButtonTitle'),
        canBtnOnPress: () => this.exitManage(),
        confirmBtnTxt: strings('common.exitManageModeContinueButtonTitle'),
        confirmBtnColor: COLOR.COLOR_2550F7,
        confirmBtnOnPress: () => this.stayWithDevice(),
      }),
      () => this.exitManage(),
    );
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
    this.after(FAREWELL, () => pageView.resetMainPage());
  }

  /**
   * Sends a command and gives the device's answer to it. It gives nothing, and the user knows, when the
   * command can't be sent or the device stays silent.
   */
  protected answerTo<Name extends EventName>(
    send: () => Operation<unknown>,
    event: Name,
    isAnswer: (message: EventPayloads[Name]) => boolean,
    options: AnswerOptions = {},
  ): Promise<EventPayloads[Name] | undefined> {
    const { patience = PATIENCE, message, isShown = false, isOptional = false, silence } = options;
    const answer = new Promise<EventPayloads[Name] | undefined>((resolve) => {
      const end = (given?: EventPayloads[Name]) => {
        stopListening();
        stopWaiting();
        resolve(given);
      };
      const stopListening = this.addListener(event, (heard) => {
        if (isAnswer(heard)) {
          end(heard);
        }
      });
      const stopWaiting = this.after(patience, () => {
        if (!isOptional) {
          this.pageView.showHUDMessage(silence ?? strings('errorMessage.optError'));
        }
        end();
      });
      this.request(send(), undefined, ({ displayMessage }) => {
        if (silence && !displayMessage) {
          this.pageView.showHUDMessage(silence);
        }
        end();
      });
      options.giveUp?.then(() => end());
    });
    return isShown ? answer : this.whileLoading(answer, { message });
  }
}
