import { PX2DP_W } from '@orsel/foundation/screen/scaling';

// Sizes for two cards per row that fill the width of the window.

export const cardGap = () => PX2DP_W(15);
export const CARD_HEIGHT = 176;

export const cardWidth = (windowWidth: number) => (windowWidth - 3 * cardGap()) / 2;
