import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { strings } from '@orsel/i18n/strings';
import { ManagePasswordKeypad } from '../keypads/ManagePasswordKeypad';
import { PasswordEntry } from '../keypads/PasswordEntry';
import { PasswordSheet } from '../keypads/PasswordSheet';
import { runAsAction } from './runAsAction';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithBanners } from './ScreenWithBanners';

interface ManageKeyboardOptions {
  /** As it is to be shown. */
  lockSn: string;
  /** By which the lock's screen names this phone. */
  markStr: string;
}

interface KeyboardOptions {
  title: string;
  /** Takes over what the close button does: the keypad stays until it is told to go. */
  onCloseClick?: () => void;
  maxLength?: number;
}

const { DEFAULT: USUAL_LENGTH } = CONSTANT.LOCK_INPUT_PWD_LENGTH;

/**
 * The keypads on which lock passwords are typed. There is no key to confirm with: the last digit hands
 * the password to the store's `onInputPwdSuccess`. Taking a keypad away otherwise keeps what was typed.
 */
export abstract class ScreenWithKeypads<
  Props extends ScreenCoreProps,
> extends ScreenWithBanners<Props> {
  private readonly managePassword = new PasswordEntry();
  private readonly password = new PasswordEntry();

  /** Asks for the management password of the lock that the phone has just connected to. */
  showEnterManageKeyboard({ lockSn, markStr }: ManageKeyboardOptions): void {
    const entry = this.managePassword;
    const onKeyPress = (digit: string) => {
      entry.add(digit);
      if (entry.digits.length === USUAL_LENGTH) {
        this.onInputManagePwdSuccess();
      }
    };
    this.overlays.pwdView.show(
      <ManagePasswordKeypad
        lockSn={lockSn}
        markStr={markStr}
        length={USUAL_LENGTH}
        entry={entry}
        onKeyPress={onKeyPress}
        onDelete={() => entry.removeLast()}
        onClose={() =>
          this.showWarnPopup({
            content: strings('common.lockEnterManageModePopContent'),
            canBtnTxt: strings('common.cancelTxt'),
            confirmBtnTxt: strings('common.confirmTxt'),
            confirmBtnOnPress: this.onInputManagePwdSuccess,
          })
        }
      />,
      this.onInputPwdCancel,
    );
  }

  /** Hands over what has been typed so far. The store leaves the lock when that is too short. */
  onInputManagePwdSuccess = (): void => this.submit(this.managePassword);

  /** Asks for any other lock password. */
  showKeyboard({ title, onCloseClick, maxLength = USUAL_LENGTH }: KeyboardOptions): void {
    const entry = this.password;
    const onKeyPress = (digit: string) => {
      if (entry.digits.length >= maxLength) {
        this.showHUDMessage(strings('common.inputPwdLengthErrorTitle', { maxLength }));
        return;
      }
      entry.add(digit);
      if (entry.digits.length === maxLength) {
        this.onInputPwdSuccess();
      }
    };
    this.overlays.pwdView.show(
      <PasswordSheet
        title={title}
        entry={entry}
        onKeyPress={onKeyPress}
        onDelete={() => entry.removeLast()}
        onClose={onCloseClick ?? this.onInputPwdCancel}
      />,
      this.onInputPwdCancel,
    );
  }

  onInputPwdSuccess = (): void => this.submit(this.password);

  onInputPwdCancel = (): void => {
    if (this.overlays.pwdView.isOpen) {
      runAsAction(() => this.basePageStore.onInputPwdCancel());
      this.hidenPwdView();
      this.managePassword.clear();
      this.password.clear();
    }
  };

  hidenPwdView(): void {
    this.overlays.pwdView.hide();
  }

  private submit(entry: PasswordEntry) {
    if (this.overlays.pwdView.isOpen) {
      const { digits } = entry;
      this.hidenPwdView();
      entry.clear();
      runAsAction(() => this.basePageStore.onInputPwdSuccess(digits));
    }
  }
}
