import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';

/** Store without state, for all screens about the wallet. */
export class WalletGuideStore extends ManagedLockStore {
  constructor(readonly name: string) {
    super();
  }
}
