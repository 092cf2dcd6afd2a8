import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { MessageData } from '@orsel/lockchannel/LockRequests';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound, observable } from 'mobx';
import { resultFormatter } from '../resultFormatter';
import { findLockUser, readUsers } from './lockRecords';
import { checkName, showNameTaken } from './names';

type CreateAnswer = MessageData<typeof ble.BLE_P_CMD_USER_CREATE_RET>;

const errorTexts = {
  empty: '请输入正确的用户名',
  tooLong: '用户名不超过16个字符',
  unknownCharacter: '用户名中存在不合法字符',
};

const namesOnLock = () => managedLock().lockUsers?.map(({ userName }) => userName) ?? [];

const defaultName = (number: number) => `用户${twoDigits(number)}`;

function nextFreeNumber(): number {
  const taken = namesOnLock();
  let number = 1;
  while (taken.includes(defaultName(number))) {
    number += 1;
  }
  return number;
}

/** State of the form for a new lock user. */
export class NewUser {
  /** Number in the default name. Also sent as the user's ID, but the lock assigns the final ID. */
  private readonly number = nextFreeNumber();
  @observable accessor name = defaultName(this.number);
  /**
   * Commands by user name. If the user stops waiting and submits the same name again, the first command is
   * reused.
   */
  private readonly requests = new Map<string, Operation<CreateAnswer>>();

  constructor(
    private readonly store: ManagedLockStore,
    private readonly onCreated: (user: LockUserRecord) => void,
  ) {}

  @actionBound changeName(name: string): void {
    this.name = name;
  }

  readonly create = ignoreWhilePending(async () => {
    const { name, store, requests } = this;
    // Skips the check if this name was already sent: if the lock has created the user, the name seems taken.
    if (!requests.has(name) && !checkName(store, name, namesOnLock(), errorTexts)) {
      return;
    }
    const record = this.createRecord(name);
    const request = requests.get(name) ?? this.sendRequest(record);
    const answer = await store.waitForAnswer(request, {
      messageIfUserLeft: resultFormatter(name, '已添加', '添加失败'),
    });
    if (answer?.retCode === 0) {
      record.lockUserId = answer.lockUserId;
      this.onCreated(findLockUser(record.lockUserId) ?? record);
    } else if (answer) {
      this.showError(answer.retCode);
    }
  });

  private createRecord(name: string): LockUserRecord {
    const record = new LockUserRecord();
    record.userName = name;
    record.lockUserId = this.number;
    // Despite its name, this makes the lock upload the user's log.
    record.logDisable = true;
    return record;
  }

  private sendRequest(record: LockUserRecord): Operation<CreateAnswer> {
    const { userName: name } = record;
    // The name was free before, so a user with this name must be the new one.
    const findCreatedUser = () => {
      const createdUser = managedLock().lockUsers?.find(({ userName }) => userName === name);
      return createdUser && { data: { retCode: 0, lockUserId: createdUser.lockUserId } };
    };
    const request = sendLockCommandAndRefresh(
      () => managedUsers().sendCreateLockUser(record),
      ble.BLE_P_CMD_USER_CREATE_RET,
      readUsers,
      findCreatedUser,
    );
    this.requests.set(name, request);
    // After a failure, the same name can be sent again.
    request.then(({ data }) => data?.retCode === 0 || this.requests.delete(name));
    return request;
  }

  private showError(code: number) {
    const { store } = this;
    if (code === BleErrorCode.BLE_ERR_BIZ_USER_ALREADY_EXISTS) {
      showNameTaken(store);
      return;
    }
    showPopupAndGoBack(store.pageView, {
      content: '创建用户失败，请返回重试',
      confirmBtnTxt: inChinese.confirm,
    });
  }
}
