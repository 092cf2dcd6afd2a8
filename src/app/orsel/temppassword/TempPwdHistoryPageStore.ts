import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Clock } from '@orsel/framework/Clock';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import { Loaded } from '@orsel/framework/Loaded';
import { lockPasswordTitle } from '@orsel/framework/lock/askLockPassword';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { observable, runInAction } from 'mobx';
import { lockPasswords } from './lockPasswords';
import { grouped, isPasswordOf } from './passwordText';

const history = () => LocalManagerController.getInstance();

export class TempPwdHistoryPageStore extends BasePageStore {
  readonly name = 'TempPwdHistoryPageStore';
  readonly passwords = new Loaded(this, () => history().getTempPwdHistory(this.card.lockSn));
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
  readonly reveal = async (row: TempPwdRow): Promise<void> => {
    const { reveal, wrong, wrongTip } = lockPasswords(this.card);
    const title = lockPasswordTitle(this.card);
    // Some were once made without one.
    const lockPassword = row.inputPwd === false ? '' : await this.pageView.showKeyboard({ title });
    if (lockPassword === undefined) {
      return;
    }
    const answer = reveal(row, lockPassword);
    await this.whileLoading(this.request(answer));
    const { data: password } = await answer;
    if (!password || this.hasEnded) {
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
      canBtnTxt: '取消',
      confirmBtnTxt: '重试',
    });
    if (isAnotherTry) {
      await this.reveal(row);
    }
  };

  readonly clear = async (): Promise<void> => {
    const isSure =
      !!this.passwords.value?.length &&
      (await askWhether(this.pageView, {
        headerTitle: '清空确认',
        content:
          '系统只在本机保留近 30 天的历史记录，清除临时密码记录后将无法恢复。确定要清除临时密码历史记录吗？',
        canBtnTxt: '取消',
        confirmBtnTxt: '确认',
      }));
    if (isSure) {
      const clearing = history().clearTempPwdHistory(this.card.lockSn);
      await this.whileLoading(this.request(clearing, () => this.passwords.load()));
    }
  };
}
