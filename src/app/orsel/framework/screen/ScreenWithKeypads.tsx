import { locks } from '@orsel/foundation/constants/locks';
import { strings } from '@orsel/i18n/strings';
import type { WarnPopupOptions } from '../dialogs/WarnPopup';
import { ManagePasswordKeypad } from '../keypads/ManagePasswordKeypad';
import { PasswordEntry } from '../keypads/PasswordEntry';
import { PasswordSheet } from '../keypads/PasswordSheet';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithBanners } from './ScreenWithBanners';

interface ManageKeyboardOptions {
  /** As it is to be shown. */
  lockSn: string;
  /** By which the lock's screen names this phone. */
  markStr: string;
  /** What the back key asks, where that isn't what the keypad's own button does. */
  backKeyPopup?: Pick<WarnPopupOptions, 'content' | 'canBtnTxt' | 'confirmBtnTxt'>;
}

interface KeyboardOptions {
  title: string;
  maxLength?: number;
}

const { DEFAULT: USUAL_LENGTH } = locks.LOCK_INPUT_PWD_LENGTH;

/**
 * The keypads on which lock passwords are typed. There is no key to confirm with: the last digit hands
 * the password over. Each gives the digits, or nothing when the user has closed it.
 */
export abstract class ScreenWithKeypads<
  Props extends ScreenCoreProps,
> extends ScreenWithBanners<Props> {
  private finishEntry: (digits?: string) => void = () => undefined;

  /**
   * Asks for the management password of the lock that the phone has just connected to. Who leaves hands
   * over what there is so far: the lock has to hear that nobody comes.
   */
  showEnterManageKeyboard(options: ManageKeyboardOptions): Promise<string | undefined> {
    const { lockSn, markStr, backKeyPopup } = options;
    const entry = new PasswordEntry();
    return this.promptForDigits((done) => {
      const confirmExit = (question?: Partial<WarnPopupOptions>) =>
        this.showWarnPopup({
          content: strings('common.lockEnterManageModePopContent'),
          canBtnTxt: strings('common.cancelTxt'),
          confirmBtnTxt: strings('common.confirmTxt'),
          ...question,
          confirmBtnOnPress: () => done(entry.digits),
        });
      this.overlays.pwdView.show(
        <ManagePasswordKeypad
          lockSn={lockSn}
          markStr={markStr}
          length={USUAL_LENGTH}
          entry={entry}
          onKeyPress={(digit) => {
            entry.add(digit);
            if (entry.digits.length === USUAL_LENGTH) {
              done(entry.digits);
            }
          }}
          onDelete={() => entry.removeLast()}
          onClose={() => confirmExit()}
        />,
        () => confirmExit({ ...backKeyPopup, cancelable: false }),
      );
    });
  }

  /** Asks for any other lock password. */
  showKeyboard({ title, maxLength = USUAL_LENGTH }: KeyboardOptions): Promise<string | undefined> {
    const entry = new PasswordEntry();
    return this.promptForDigits((done) => {
      this.overlays.pwdView.show(
        <PasswordSheet
          title={title}
          entry={entry}
          onKeyPress={(digit) => {
            entry.add(digit);
            if (entry.digits.length === maxLength) {
              done(entry.digits);
            }
          }}
          onDelete={() => entry.removeLast()}
          onClose={() => done()}
        />,
        done,
      );
    });
  }

  /** Takes the keypad away; whoever waits for a password gets none. */
  hidenPwdView(): void {
    this.finishEntry();
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.finishEntry();
  }

  private promptForDigits(
    show: (done: (digits?: string) => void) => void,
  ): Promise<string | undefined> {
    this.finishEntry();
    return new Promise((resolve) => {
      this.finishEntry = (digits) => {
        this.finishEntry = () => undefined;
        this.overlays.pwdView.hide();
        resolve(digits);
      };
      show((digits) => this.finishEntry(digits));
    });
  }
}
