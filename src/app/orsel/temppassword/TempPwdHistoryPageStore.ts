import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Clock } from '@orsel/framework/Clock';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { Loaded } from '@orsel/framework/Loadable';
import { lockPasswordTitle } from '@orsel/framework/lock/promptForLockPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { actionBound, observable, runInAction } from 'mobx';
import { grouped, isPasswordOf } from './passwordText';
import { lockPasswords } from './tempPasswords';

export class TempPwdHistoryPageStore extends BasePageStore {
  readonly name = 'TempPwdHistoryPageStore';
  readonly passwords = new Loaded(this, () => tolvinLocks().getTempPwdHistory(this.card.lockSn));
  readonly clock = new Clock(this);
  /** Whole passwords by the ids of their rows. They go with the screen. */
  readonly revealed = observable.map<string, string>();

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
    this.passwords.load();
  }

  /** Shows the whole password to who knows the lock's own one of that time. */
  @actionBound async reveal(row: TempPwdRow): Promise<void> {
    const { reveal, wrong, wrongTip } = lockPasswords(this.card);
    const title = lockPasswordTitle(this.card);
    // Some were once made without one.
    const lockPassword = row.inputPwd === false ? '' : await this.pageView.showKeyboard({ title });
    if (lockPassword === undefined) {
      return;
    }
    const password = await this.whileLoading(this.request(reveal(row, lockPassword)));
    if (!password || this.isLeft) {
      return;
    }
    // With another password of the lock another one has come out.
    if (isPasswordOf(row, password)) {
      runInAction(() => this.revealed.set(row.id, grouped(password)));
      return;
    }
    const isAnotherTry = await askWhether(this.pageView, {
      headerTitle: wrong,
      content: wrongTip,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '重试',
    });
    if (isAnotherTry) {
      await this.reveal(row);
    }
  }

  @actionBound async clear(): Promise<void> {
    const isSure =
      !!this.passwords.value?.length &&
      (await askWhether(this.pageView, {
        headerTitle: '清空确认',
        content:
          '系统只在本机保留近 30 天的历史记录，清除临时密码记录后将无法恢复。确定要清除临时密码历史记录吗？',
        canBtnTxt: inChinese.cancel,
        confirmBtnTxt: '确认',
        isDangerous: true,
      }));
    if (isSure) {
      const clearing = tolvinLocks().clearTempPwdHistory(this.card.lockSn);
      await this.order(clearing, { done: '临时密码历史记录已清除' });
      this.passwords.load();
    }
  }
}
