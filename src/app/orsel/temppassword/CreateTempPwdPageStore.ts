import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import { identity } from '@orsel/foundation/constants/identity';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Clock } from '@orsel/framework/Clock';
import { confirmLockTimeZone } from '@orsel/framework/lock/confirmLockTimeZone';
import type { ParamsOf } from '@orsel/framework/routes';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { inChinese } from '@orsel/i18n/inChinese';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { serverTime } from '@platform/serverTime';
import { actionBound, observable, runInAction } from 'mobx';
import { createdMessage } from './passwordText';
import { startOfQuarterHour, startWheels } from './startTime';
import { tempPasswords } from './tempPasswords';

const { ACTION_ID, ACTION_KEY_FEATURE_CREATE_TEMP: feature } = identity.USER_ACTION;

const buttons = { cancelText: inChinese.cancel, confirmText: inChinese.confirm };

export class CreateTempPwdPageStore extends BasePageStore {
  readonly name = 'CreateTempPwdPageStore';
  @observable accessor startsLater = false;
  @observable private accessor chosenStart = 0;
  /** Index of the validity period in `pickerData.data`. */
  @observable accessor period = 0;
  @observable accessor isOneTime = false;

  private readonly clock = new Clock(this);

  constructor(private readonly params: ParamsOf<'createTempPwd'>) {
    super();
  }

  /** Uses the server's time, because the phone's clock may be wrong. */
  get start(): string {
    // Equals `serverTime()`, but is observable.
    const now = this.clock.now + serverTime() - Date.now();
    return timestampToDate(Math.max(this.chosenStart, startOfQuarterHour(now)));
  }

  @actionBound setStartsLater(later: boolean): void {
    this.startsLater = later;
    this.chosenStart = 0;
  }

  @actionBound setOneTime(isOneTime: boolean): void {
    this.isOneTime = isOneTime;
  }

  @actionBound async chooseStart(): Promise<void> {
    const { constrain, timeOf, ...pickerOptions } = startWheels(serverTime());
    const chosen = await showWheelPicker(this.pageView, {
      title: '请选择生效时间',
      constrain,
      ...pickerOptions,
      ...buttons,
    });
    if (chosen) {
      runInAction(() => {
        this.chosenStart = timeOf(chosen);
      });
    }
  }

  @actionBound async choosePeriod(): Promise<void> {
    const chosen = await showWheelPicker(this.pageView, {
      title: '请选择有效期限',
      wheels: [pickerData.data],
      selected: [this.period],
      ...buttons,
    });
    if (chosen) {
      runInAction(() => {
        [this.period = 0] = chosen;
      });
    }
  }

  @actionBound async create(): Promise<void> {
    if (await confirmLockTimeZone(this.pageView, this.params.lockInfo.lockSn)) {
      await this.generate();
    }
  }

  @actionBound private generate(): Promise<void> {
    // Updates `start`, because the clock only ticks every few seconds.
    this.clock.now = Date.now();
    const { start, period: index, isOneTime } = this;
    const { lockInfo, managePwd } = this.params;
    const validity = { start, index, oneTime: isOneTime ? 1 : 0 } as const;
    const creation = tempPasswords(lockInfo).create(managePwd, validity);
    return this.submitChange(creation, {
      messageIfUserLeft: createdMessage(lockInfo.name),
      onSuccess: (password) => this.openResult(password),
    });
  }

  private openResult(tempPwdModel: TempPwdRow) {
    const { lockSn: sn, connectType: keyType, name: lockName, D1Lock } = this.params.lockInfo;
    this.pageView.replace('tempPwdResult', { lockName, tempPwdModel });
    if (!D1Lock) {
      const details = { keyType, sn, feature };
      statistics().event(ACTION_ID.ACTION_KEY, details);
    }
  }
}
