/*
 * Keeps the ID of the chosen user and derives the selectable users and the chosen record from
 * `managedLock()`.
 */
import type { Loadable } from '@orsel/framework/Loadable';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { actionBound, observable } from 'mobx';
import { createLoadableUsers } from '../../users/createLoadableUsers';

interface UserChoiceOptions {
  isSelectable?: (user: LockUserRecord) => boolean;
  initialId?: number;
}

export class UserChoice {
  /** Only for the loading state: `users` come from `managedLock()`. */
  readonly loadableUsers: Loadable<unknown>;
  /**
   * An ID instead of a record, so the choice survives when the user list is loaded again.
   */
  @observable private accessor chosenId: number | undefined;

  constructor(
    store: ManagedLockStore,
    private readonly options: UserChoiceOptions = {},
  ) {
    this.loadableUsers = createLoadableUsers(store);
    this.chosenId = options.initialId;
  }

  get users(): readonly LockUserRecord[] {
    const { lockUsers = [] } = managedLock();
    return lockUsers.filter((user) => this.options.isSelectable?.(user) ?? true);
  }

  get chosen(): LockUserRecord | undefined {
    // If ID 5 is chosen but only users 0 and 2 are selectable, user 0 counts as chosen. The result
    // is undefined only for an empty list.
    return this.users.find(({ lockUserId }) => lockUserId === this.chosenId) ?? this.users[0];
  }

  @actionBound choose({ lockUserId }: LockUserRecord): void {
    this.chosenId = lockUserId;
  }
}
