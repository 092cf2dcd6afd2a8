import type { Loaded } from '@orsel/framework/Loadable';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { actionBound, observable } from 'mobx';
import { readingUsers } from '../../users/createLoadableUsers';

interface UserChoiceOptions {
  /** Who may be chosen; without it everybody. */
  isMeant?: (user: LockUserRecord) => boolean;
  /** The id of the user with whom it begins, in place of the first. */
  first?: number;
}

/** The users of the managed lock, as it tells them now, and the one who is chosen among them. */
export class UserChoice {
  readonly reading: Loaded<unknown>;
  @observable private accessor chosenId: number | undefined;

  constructor(
    store: ManagedLockStore,
    private readonly options: UserChoiceOptions = {},
  ) {
    this.reading = readingUsers(store);
    this.chosenId = options.first;
  }

  get users(): readonly LockUserRecord[] {
    const { lockUsers = [] } = managedLock();
    return lockUsers.filter((user) => this.options.isMeant?.(user) ?? true);
  }

  get chosen(): LockUserRecord | undefined {
    return this.users.find(({ lockUserId }) => lockUserId === this.chosenId) ?? this.users[0];
  }

  @actionBound choose({ lockUserId }: LockUserRecord): void {
    this.chosenId = lockUserId;
  }
}
