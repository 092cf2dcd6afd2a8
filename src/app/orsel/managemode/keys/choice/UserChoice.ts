import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { actionBound, observable, runInAction } from 'mobx';
import { readUsers } from '../../users/lockRecords';

interface UserChoiceOptions {
  /** Who may be chosen; without it everybody. */
  isMeant?: (user: LockUserRecord) => boolean;
  /** The id of the user with whom it begins, in place of the first. */
  first?: number;
}

/** The users of the managed lock, as it tells them now, and the one who is chosen among them. */
export class UserChoice {
  @observable accessor state: 'loading' | 'failed' | 'ready' = 'loading';
  @observable private accessor chosenId: number | undefined;

  constructor(
    private readonly store: ManagedLockStore,
    private readonly options: UserChoiceOptions = {},
  ) {
    this.chosenId = options.first;
  }

  get users(): readonly LockUserRecord[] {
    const { lockUsers = [] } = BleMessageController.getInstance();
    return lockUsers.filter((user) => this.options.isMeant?.(user) ?? true);
  }

  get chosen(): LockUserRecord | undefined {
    return this.users.find(({ lockUserId }) => lockUserId === this.chosenId) ?? this.users[0];
  }

  @actionBound choose({ lockUserId }: LockUserRecord): void {
    this.chosenId = lockUserId;
  }

  @actionBound async load(): Promise<void> {
    this.state = 'loading';
    const users = await readUsers(this.store);
    runInAction(() => {
      this.state = users ? 'ready' : 'failed';
    });
  }
}
