import { inChinese } from '@orsel/i18n/inChinese';
import { isSimplePassword } from '@orsel/lockfamilies/texts/isSimplePassword';
import { actionBound, observable } from 'mobx';
import type { WarnPopupOptions } from '../dialogs/WarnPopup';

const LENGTH = 6;

interface Owner {
  readonly pageView: { showWarnPopup(options: WarnPopupOptions): void };
}

interface NewPasswordOptions {
  prompts: readonly [first: string, again: string];
  /** Accepts passwords that are easy to guess, such as six equal digits. */
  isSimpleAllowed?: boolean;
  /** The password of new locks, which the user must replace with another one. */
  factoryPassword?: string;
  save: (password: string) => void;
}

/**
 * Input of a new six-digit lock password, which has to be typed twice. Its error messages are always in
 * Chinese.
 */
export class NewPassword {
  readonly length = LENGTH;
  @observable accessor digits = '';
  @observable private accessor firstEntry = '';

  constructor(
    private readonly owner: Owner,
    private readonly options: NewPasswordOptions,
  ) {}

  get prompt(): string {
    const [first, again] = this.options.prompts;
    return this.firstEntry ? again : first;
  }

  /**
   * If the user closes an error popup with the back key, all six digits stay. The next digit then replaces
   * the last one.
   */
  @actionBound type(digit: string): void {
    this.digits = this.digits.slice(0, LENGTH - 1) + digit;
    if (this.digits.length < LENGTH) {
      return;
    }
    if (this.firstEntry === this.digits) {
      this.options.save(this.digits);
    } else if (this.firstEntry) {
      this.showError('两次输入的密码不一致，请重新设置。');
    } else if (!this.options.isSimpleAllowed && isSimplePassword(this.digits)) {
      this.showError('密码过于简单，请重新设置。');
    } else if (this.digits === this.options.factoryPassword) {
      this.showError('这是所有新门锁的初始密码，请设置其他密码。');
    } else {
      this.firstEntry = this.digits;
      this.digits = '';
    }
  }

  @actionBound removeLast(): void {
    this.digits = this.digits.slice(0, -1);
  }

  /** Call this after saving has failed. */
  @actionBound clearSecondInput(): void {
    this.digits = '';
  }

  @actionBound reset(): void {
    this.firstEntry = '';
    this.digits = '';
  }

  private showError(content: string) {
    this.owner.pageView.showWarnPopup({
      content,
      confirmBtnTxt: inChinese.confirm,
      confirmBtnOnPress: this.reset,
    });
  }
}
