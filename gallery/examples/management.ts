import type { Examples } from '../Example';

export const management: Examples = {
  'Idle timeout': (screen) => screen.store.superOnShowManageTimeOutPop(),
  'New firmware': (screen) => screen.store.superOnShowLockUpdateResultPop(1),
};
