import type { Examples } from '../Example';

export const management: Examples = {
  'Idle timeout': (screen) => screen.store.superOnShowManageTimeOutPop(),
  // With 1, the popup says "upgrade" instead of "update".
  'New firmware': (screen) => screen.store.superOnShowLockUpdateResultPop(1),
};
