import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';

export class WalletGuideStore extends ManagedLockStore {
  constructor(readonly name: string) {
    super();
  }
}
