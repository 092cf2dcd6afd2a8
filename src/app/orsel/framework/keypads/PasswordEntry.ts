import { action, observable } from 'mobx';

/** What has been typed on a keypad so far. It outlives the keypad, which may come back to it. */
export class PasswordEntry {
  @observable accessor digits = '';

  @action add(digit: string): void {
    this.digits += digit;
  }

  @action removeLast(): void {
    this.digits = this.digits.slice(0, -1);
  }

  @action clear(): void {
    this.digits = '';
  }
}
