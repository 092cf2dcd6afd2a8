import { inChinese } from '@orsel/i18n/inChinese';
import { isSimplePassword } from '@orsel/lockfamilies/texts/isSimplePassword';
import { actionBound, observable } from 'mobx';
import type { WarnPopupOptions } from '../dialogs/WarnPopup';

const LENGTH = 6;

/** The screen's store. */
interface Owner {
  readonly pageView: { showWarnPopup(options: WarnPopupOptions): void };
}

interface NewPasswordOptions {
  /** What is asked for at first, and what when it is to be typed again. */
  prompts: readonly [first: string, again: string];
  /** Also what is easily guessed, such as six equal digits. */
  isSimpleAllowed?: boolean;
  /** Gets the password once it has been typed twice. */
  save: (password: string) => void;
}

/** A new lock password of six digits, typed twice so that it is the one that the user means. */
export class NewPassword {
  readonly length = LENGTH;
  @observable accessor digits = '';
  @observable private accessor first = '';

  constructor(
    private readonly owner: Owner,
    private readonly options: NewPasswordOptions,
  ) {}

  get prompt(): string {
    const [first, again] = this.options.prompts;
    return this.first ? again : first;
  }

  /** A further digit after the last takes its place: a pop-up may be closed without an answer. */
  @actionBound type(digit: string): void {
    this.digits = this.digits.slice(0, LENGTH - 1) + digit;
    if (this.digits.length < LENGTH) {
      return;
    }
    if (this.first === this.digits) {
      this.options.save(this.digits);
    } else if (this.first) {
      this.refuse('两次输入的密码不一致，请重新设置。');
    } else if (!this.options.isSimpleAllowed && isSimplePassword(this.digits)) {
      this.refuse('密码过于简单，请重新设置。');
    } else {
      this.first = this.digits;
      this.digits = '';
    }
  }

  @actionBound removeLast(): void {
    this.digits = this.digits.slice(0, -1);
  }

  /** It has not been saved: the same password may be typed once more. */
  @actionBound clearDigits(): void {
    this.digits = '';
  }

  /** Begins with the first of the two entries. */
  @actionBound reset(): void {
    this.first = '';
    this.digits = '';
  }

  private refuse(content: string) {
    this.owner.pageView.showWarnPopup({
      content,
      confirmBtnTxt: inChinese.confirm,
      confirmBtnOnPress: this.reset,
    });
  }
}
