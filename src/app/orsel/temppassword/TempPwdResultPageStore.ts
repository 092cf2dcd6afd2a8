import { appWide } from '@orsel/appwide/AppWideController';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { identity } from '@orsel/foundation/constants/identity';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { actionBound, observable } from 'mobx';
import { groupDigits, matchesMaskedPassword } from './passwordText';

export class TempPwdResultPageStore extends BasePageStore {
  readonly name = 'TempPwdResultPageStore';
  readonly password: string;
  readonly start: string;
  readonly period: string;
  readonly isOneTime: boolean;
  /** True if this one-time password was created before, and may already have been used. */
  @observable accessor wasCreatedBefore = false;
  private readonly message: string;

  constructor(private readonly params: ParamsOf<'tempPwdResult'>) {
    super();
    const { lockName: lock, tempPwdModel } = params;
    const password = groupDigits(tempPwdModel.tempPwd);
    const start = timestampToDate(tempPwdModel.effectiveTime);
    const { APP_NAME: app } = identity.APP_DEVELOPER;
    this.password = password;
    this.start = start;
    this.period = tempPwdModel.timeLimit;
    this.isOneTime = tempPwdModel.tempPwdType !== 0;
    const limit = this.isOneTime ? '，仅可使用一次' : '';
    this.message = `【${app}】提醒您：门锁“${lock}”的临时开锁密码为 ${password} ，自 ${start} 起 ${this.period} 内有效${limit}`;
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    if (this.isOneTime) {
      this.checkIfCreatedBefore();
    }
  }

  /** Two passwords of a Tolvin lock are identical if they have the same start and validity period. */
  private checkIfCreatedBefore() {
    const { id, lockSn, counter, tempPwd } = this.params.tempPwdModel;
    const onSuccess = (rows: readonly TempPwdRow[]) => {
      // `counter` stands for the start of the validity period.
      this.wasCreatedBefore = rows.some(
        (row) => row.id !== id && row.counter === counter && matchesMaskedPassword(row, tempPwd),
      );
    };
    this.request(tolvinLocks().getTempPwdHistory(lockSn), {
      onSuccess,
      isBackground: true,
    });
  }

  @actionBound copy(): void {
    new SystemManager().copyContent(this.message);
    this.pageView.showHUDMessage('已复制');
  }

  @actionBound sendSms(): Promise<void> {
    return this.request(appWide().openSms(this.message));
  }

  @actionBound share(): void {
    new SystemManager().shareText(this.message);
  }
}
