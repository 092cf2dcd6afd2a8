import type { Specimens } from '../Specimen';

export const management: Specimens = {
  'Title bar': (screen) => screen.renderF8(),
  'Nothing done for long': (screen) => screen.showManageTimeOutPop(10),
  'New firmware': (screen) => screen.showManageUpdateResultPop(1, 5),
  'Leaving before it begins': (screen) => screen.showExitManageConfirmPop(),
};
