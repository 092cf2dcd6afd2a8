import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { UserController } from '@orsel/lockchannel/UserController';
import { actionBound, observable, runInAction } from 'mobx';
import { isNameFine, tellTaken } from './names';

const complaints = {
  empty: '请输入正确的用户名',
  tooLong: '用户名不超过16个字符',
  unknownCharacter: '用户名中存在不合法字符',
};

const manager = () => BleMessageController.getInstance();
const namesOnLock = () => manager().lockUsers?.map(({ userName }) => userName) ?? [];

const defaultName = (number: number) => `用户${twoDigits(number)}`;

function freeNumber(): number {
  const taken = namesOnLock();
  let number = 1;
  while (taken.includes(defaultName(number))) {
    number += 1;
  }
  return number;
}

/** Somebody whom the lock is to know from now on. `goOn` gets them once it does. */
export class NewUser {
  /** The number that the lock is asked to give. */
  private readonly number = freeNumber();
  @observable accessor name = defaultName(this.number);

  constructor(
    private readonly store: ManagedLockStore,
    private readonly goOn: (user: LockUserRecord) => void,
  ) {}

  @actionBound write(name: string): void {
    this.name = name;
  }

  readonly create = async (): Promise<void> => {
    const { name, store } = this;
    if (!isNameFine(store, name, namesOnLock(), complaints)) {
      return;
    }
    const user = new LockUserRecord();
    user.userName = name;
    user.lockUserId = this.number;
    user.logDisable = true;
    const answer = await store.ask(
      () => UserController.getInstance().sendCreateLockUser(user),
      ble.BLE_P_CMD_USER_CREATE_RET,
    );
    if (answer?.retCode === 0) {
      runInAction(() => {
        user.lockUserId = answer.lockUserId;
        manager().lockUsers = [...(manager().lockUsers ?? []), user];
      });
      this.goOn(user);
    } else if (answer) {
      this.tellRefusal(answer.retCode);
    }
  };

  private tellRefusal(code: number) {
    const { store } = this;
    if (code === BleErrorCode.BLE_ERR_BIZ_USER_ALREADY_EXISTS) {
      tellTaken(store);
      return;
    }
    store.pageView.showWarnPopup({
      content: '创建用户失败，请返回重试',
      confirmBtnTxt: '确定',
      confirmBtnOnPress: () => store.pageView.goBack(),
    });
  }
}
