import { oneAtATime } from '@orsel/framework/ignoreWhilePending';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { nameFault } from '@orsel/lockchannel/protocol/lockName';
import { actionBound, observable } from 'mobx';
import { tell } from '../showInfoPopup';

const complaints = {
  empty: '名称不能为空',
  tooLong: '名称最长为16个字符',
  unknownCharacter: '名称中存在不合法字符',
};

/** Whether the lock can keep this name, which must be none of those taken. If not, the user learns why. */
export function isNameFine(
  store: ManagedLockStore,
  name: string,
  taken: readonly string[],
  words = complaints,
): boolean {
  const fault = nameFault(name);
  if (fault) {
    store.pageView.showHUDMessage(words[fault]);
  } else if (taken.includes(name)) {
    tellTaken(store);
  }
  return !fault && !taken.includes(name);
}

export function tellTaken(store: ManagedLockStore): void {
  tell(store.pageView, '该名称已存在，请重新设置');
}

interface RenamingOptions {
  /** The name so far. */
  name: string;
  taken?: readonly string[];
  /** Has the lock take the name, and tells whether it did. */
  rename: (name: string) => Promise<boolean>;
}

/** A new name for a user or a key: typed, checked, and then given to the lock. */
export class Renaming {
  @observable accessor text: string;
  private hasSent = false;

  constructor(
    private readonly store: ManagedLockStore,
    private readonly options: RenamingOptions,
  ) {
    this.text = options.name;
  }

  @actionBound write(text: string): void {
    this.text = text;
  }

  /** By the button and by the keyboard. */
  readonly save = oneAtATime(async () => {
    const { text, store } = this;
    const { name, taken = [], rename } = this.options;
    // Whoever hasn't waited for another name may want the former one back.
    const isNew = text !== name || this.hasSent;
    const others = taken.filter((one) => one !== name);
    if (!isNew || !isNameFine(store, text, others)) {
      return;
    }
    this.hasSent = true;
    if (await rename(text)) {
      store.pageView.goBack();
    }
  });
}
