import type { Examples } from '../Example';

export const management: Examples = {
  'Title bar': (screen) => screen.renderF8(),
  'Idle timeout': (screen) => screen.store.superOnShowManageTimeOutPop(),
  'New firmware': (screen) => screen.store.superOnShowLockUpdateResultPop(1),
  'Exit confirmation': (screen) => screen.showExitManageConfirmPop(),
};
