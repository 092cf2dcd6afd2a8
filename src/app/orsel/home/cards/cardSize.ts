import { PX2DP_W } from '@orsel/foundation/screen/scaling';

// Two cards stand in a row, as wide as the window lets them.

export const cardGap = () => PX2DP_W(15);
export const CARD_HEIGHT = 176;

export const cardWidth = (windowWidth: number) => (windowWidth - 3 * cardGap()) / 2;
