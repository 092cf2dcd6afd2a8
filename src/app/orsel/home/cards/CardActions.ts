import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** What can be done with a card. */
export interface CardActions {
  open: (card: CardDeviceInfoModel) => void;
  openQuickFeature: (card: CardDeviceInfoModel) => void;
  explainLegacyBinding: (card: CardDeviceInfoModel) => void;
  /** With the card's place on the screen. */
  showMenu: (card: CardDeviceInfoModel, x: number, y: number) => void;
}
