import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';

/** Nothing is asked of the lock before its user has a card in the wallet. */
export class WalletGuideStore extends ManagedLockStore {
  constructor(readonly name: string) {
    super();
  }
}
