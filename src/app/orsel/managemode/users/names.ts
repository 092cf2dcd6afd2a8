import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { validateUserOrKeyName } from '@orsel/lockchannel/protocol/userOrKeyName';
import { actionBound, observable } from 'mobx';
import { showInfoPopup } from '../showInfoPopup';

const errorTexts = {
  empty: '名称不能为空',
  tooLong: '名称最长为16个字符',
  unknownCharacter: '名称中存在不合法字符',
};

/** Returns true if the name is valid and not taken. Otherwise shows the reason. */
export function checkName(
  store: ManagedLockStore,
  name: string,
  takenNames: readonly string[],
  texts = errorTexts,
): boolean {
  const error = validateUserOrKeyName(name);
  if (error) {
    store.pageView.showHUDMessage(texts[error]);
  } else if (takenNames.includes(name)) {
    showNameTaken(store);
  }
  return !error && !takenNames.includes(name);
}

export function showNameTaken(store: ManagedLockStore): void {
  showInfoPopup(store.pageView, '该名称已存在，请重新设置');
}

interface RenameFormOptions {
  /** The current name. */
  name: string;
  takenNames?: readonly string[];
  /** Resolves to true if the lock accepts the name. */
  rename: (name: string) => Promise<boolean>;
}

export class RenameForm {
  @observable accessor text: string;
  private hasSent = false;

  constructor(
    private readonly store: ManagedLockStore,
    private readonly options: RenameFormOptions,
  ) {
    this.text = options.name;
  }

  @actionBound changeText(text: string): void {
    this.text = text;
  }

  readonly save = ignoreWhilePending(async () => {
    const { text, store } = this;
    const { name, takenNames = [], rename } = this.options;
    // After a failed attempt, the lock may have the new name anyway. So even the original name has to be
    // sent, to restore it.
    const needsSaving = text !== name || this.hasSent;
    const others = takenNames.filter((takenName) => takenName !== name);
    if (!needsSaving || !checkName(store, text, others)) {
      return;
    }
    this.hasSent = true;
    if (await rename(text)) {
      store.pageView.goBack();
    }
  });
}
