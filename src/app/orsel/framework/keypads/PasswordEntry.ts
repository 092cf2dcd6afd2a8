import { action, observable } from 'mobx';

/** The digits typed on a keypad. */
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
