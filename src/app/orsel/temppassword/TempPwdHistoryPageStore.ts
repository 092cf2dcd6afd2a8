import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Clock } from '@orsel/framework/Clock';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { Loadable } from '@orsel/framework/Loadable';
import { lockPasswordTitle } from '@orsel/framework/lock/promptForLockPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { actionBound, observable, runInAction } from 'mobx';
import { groupDigits, matchesMaskedPassword } from './passwordText';
import { tempPasswords } from './tempPasswords';

export class TempPwdHistoryPageStore extends BasePageStore {
  readonly name = 'TempPwdHistoryPageStore';
  // `tolvinLocks()` manages the history of all lock families.
  readonly passwords = new Loadable(this, () => tolvinLocks().getTempPwdHistory(this.card.lockSn));
  readonly clock = new Clock(this);
  /** Complete passwords by row ID. */
  readonly revealed = observable.map<string, string>();

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    this.passwords.load();
  }

  /** Shows the complete password if the user enters the lock password from which it was generated. */
  @actionBound async reveal(row: TempPwdRow): Promise<void> {
    const { regenerate, wrongPasswordTitle, wrongPasswordText } = tempPasswords(this.card);
    const title = lockPasswordTitle(this.card);
    // Some older passwords were generated without a lock password.
    const lockPassword = row.inputPwd === false ? '' : await this.pageView.showKeyboard({ title });
    if (lockPassword === undefined) {
      return;
    }
    const password = await this.showLoadingWhile(this.request(regenerate(row, lockPassword)));
    if (!password || this.hasUserLeft) {
      return;
    }
    // A wrong lock password results in a different temporary password.
    if (matchesMaskedPassword(row, password)) {
      runInAction(() => this.revealed.set(row.id, groupDigits(password)));
      return;
    }
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: wrongPasswordTitle,
      content: wrongPasswordText,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '重试',
    });
    if (isConfirmed) {
      await this.reveal(row);
    }
  }

  @actionBound async clear(): Promise<void> {
    const isConfirmed =
      !!this.passwords.value?.length &&
      (await confirm(this.pageView, {
        headerTitle: '清空确认',
        content:
          '系统只在本机保留近 30 天的历史记录，清除临时密码记录后将无法恢复。确定要清除临时密码历史记录吗？',
        canBtnTxt: inChinese.cancel,
        confirmBtnTxt: '确认',
        isDestructive: true,
      }));
    if (isConfirmed) {
      const deletion = tolvinLocks().clearTempPwdHistory(this.card.lockSn);
      await this.submitChange(deletion, { messageIfUserLeft: '临时密码历史记录已清除' });
      this.passwords.load();
    }
  }
}
