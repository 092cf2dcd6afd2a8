import { BasePageStore } from '@orsel/framework/BasePageStore';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import type { ParamsOf } from '@orsel/framework/routes';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observableRef } from 'mobx';
import {
  type PasswordChange,
  type Passwords,
  passwordChange,
  validatePasswords,
} from './passwordChanges';
import { submitTask } from './submitTask';

export class GeneralLockUserPasswordPageStore extends BasePageStore {
  readonly name = 'GeneralLockUserPasswordPageStore';
  readonly change: PasswordChange;
  @observableRef accessor passwords: Passwords = { current: '', next: '', again: '' };

  constructor(private readonly params: ParamsOf<'generalLockUserPasswordPage'>) {
    super();
    this.change = passwordChange(params.operation);
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
  }

  @actionBound changeField(field: keyof Passwords, text: string): void {
    this.passwords = { ...this.passwords, [field]: text };
  }

  readonly submit = ignoreWhilePending(async () => {
    const { current, next } = this.trimPasswords();
    const errorKey = validatePasswords(this.change, this.passwords);
    if (errorKey) {
      this.pageView.showHUDMessage(strings(errorKey));
      return;
    }
    const { lockInfo, operation } = this.params;
    const locks = generalLocks();
    const task = locks.remoteOperateGeneralLockUserPassword(lockInfo, operation, next, current);
    await submitTask(this, task, { successKey: this.change.successKey });
  });

  @action private trimPasswords(): Passwords {
    const { current, next, again } = this.passwords;
    this.passwords = { current: current.trim(), next: next.trim(), again: again.trim() };
    return this.passwords;
  }
}
