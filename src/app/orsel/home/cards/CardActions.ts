import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

export interface CardActions {
  open: (card: CardDeviceInfoModel) => void;
  openQuickFeature: (card: CardDeviceInfoModel) => void;
  /** Explains that the lock should be added again. */
  explainRebinding: (card: CardDeviceInfoModel) => void;
  /** `x` and `y`: the card's position on the screen. */
  showMenu: (card: CardDeviceInfoModel, x: number, y: number) => void;
}
