import type { Examples } from '../Example';

export const management: Examples = {
  'Idle timeout': (screen) => screen.store.superOnShowManageTimeOutPop(),
  // 1 stands for an upgrade.
  'New firmware': (screen) => screen.store.superOnShowLockUpdateResultPop(1),
};
