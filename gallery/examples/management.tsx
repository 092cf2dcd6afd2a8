import type { Specimens } from '../Example';

export const management: Specimens = {
  'Title bar': (screen) => screen.renderF8(),
  'Nothing done for long': (screen) => screen.store.superOnShowManageTimeOutPop(),
  'New firmware': (screen) => screen.store.superOnShowLockUpdateResultPop(1),
  'Leaving before it begins': (screen) => screen.showExitManageConfirmPop(),
};
