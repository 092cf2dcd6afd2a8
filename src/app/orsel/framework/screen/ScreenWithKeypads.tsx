import { locks } from '@orsel/foundation/constants/locks';
import { strings } from '@orsel/i18n/strings';
import type { WarnPopupOptions } from '../dialogs/WarnPopup';
import { ManagePasswordKeypad } from '../keypads/ManagePasswordKeypad';
import { PasswordEntry } from '../keypads/PasswordEntry';
import { PasswordSheet } from '../keypads/PasswordSheet';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithBanners } from './ScreenWithBanners';

interface ManageKeyboardOptions {
  /** The masked serial number. */
  lockSn: string;
  /** The name of this phone on the display of the lock. */
  markStr: string;
  /** Texts of the popup that the back key opens. */
  backKeyPopup?: Pick<WarnPopupOptions, 'content' | 'canBtnTxt' | 'confirmBtnTxt'>;
}

interface KeyboardOptions {
  title: string;
  maxLength?: number;
}

const { DEFAULT: DEFAULT_LENGTH } = locks.LOCK_INPUT_PWD_LENGTH;

/** Keypads for lock passwords. The last digit submits the password. */
export abstract class ScreenWithKeypads<
  Props extends ScreenCoreProps,
> extends ScreenWithBanners<Props> {
  private finishEntry: (digits?: string) => void = () => undefined;

  /**
   * Prompts for the management password of the connected lock. If the user closes the keypad, resolves with
   * the digits typed so far. The caller then has to end the connection.
   */
  showEnterManageKeyboard(options: ManageKeyboardOptions): Promise<string | undefined> {
    const { lockSn, markStr, backKeyPopup } = options;
    const entry = new PasswordEntry();
    return this.promptForDigits((done) => {
      const confirmExit = (overrides?: Partial<WarnPopupOptions>) =>
        this.showWarnPopup({
          content: strings('common.lockEnterManageModePopContent'),
          canBtnTxt: strings('common.cancelTxt'),
          confirmBtnTxt: strings('common.confirmTxt'),
          ...overrides,
          confirmBtnOnPress: () => done(entry.digits),
        });
      this.overlays.pwdView.show(
        <ManagePasswordKeypad
          lockSn={lockSn}
          markStr={markStr}
          length={DEFAULT_LENGTH}
          entry={entry}
          onKeyPress={(digit) => {
            entry.add(digit);
            if (entry.digits.length === DEFAULT_LENGTH) {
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

  /**
   * Prompts for the password of a lock or of a lock user. Resolves with undefined if the user closes the
   * keypad.
   */
  showKeyboard({
    title,
    maxLength = DEFAULT_LENGTH,
  }: KeyboardOptions): Promise<string | undefined> {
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

  /** Closes the open keypad. Its prompt resolves with undefined. */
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
