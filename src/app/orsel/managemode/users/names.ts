import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { validateLockName } from '@orsel/lockchannel/protocol/lockName';
import { actionBound, observable } from 'mobx';
import { showInfoPopup } from '../showInfoPopup';

const errorTexts = {
  empty: '名称不能为空',
  tooLong: '名称最长为16个字符',
  unknownCharacter: '名称中存在不合法字符',
};

/** Whether the lock can keep this name, which must be none of those taken. If not, the user learns why. */
export function checkName(
  store: ManagedLockStore,
  name: string,
  taken: readonly string[],
  texts = errorTexts,
): boolean {
  const error = validateLockName(name);
  if (error) {
    store.pageView.showHUDMessage(texts[error]);
  } else if (taken.includes(name)) {
    showNameTaken(store);
  }
  return !error && !taken.includes(name);
}

export function showNameTaken(store: ManagedLockStore): void {
  showInfoPopup(store.pageView, '该名称已存在，请重新设置');
}

interface RenameFormOptions {
  /** The name so far. */
  name: string;
  takenNames?: readonly string[];
  /** Has the lock take the name, and tells whether it did. */
  rename: (name: string) => Promise<boolean>;
}

/** A new name for a user or a key: typed, checked, and then given to the lock. */
export class RenameForm {
  @observable accessor text: string;
  private hasSent = false;

  constructor(
    private readonly store: ManagedLockStore,
    private readonly options: RenameFormOptions,
  ) {
    this.text = options.name;
  }

  @actionBound write(text: string): void {
    this.text = text;
  }

  /** By the button and by the keyboard. */
  readonly save = ignoreWhilePending(async () => {
    const { text, store } = this;
    const { name, takenNames = [], rename } = this.options;
    // Whoever hasn't waited for another name may want the former one back.
    const isNew = text !== name || this.hasSent;
    const others = takenNames.filter((one) => one !== name);
    if (!isNew || !checkName(store, text, others)) {
      return;
    }
    this.hasSent = true;
    if (await rename(text)) {
      store.pageView.goBack();
    }
  });
}
