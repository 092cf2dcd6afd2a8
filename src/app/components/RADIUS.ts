/** The round corners of a box that lies on a card or a page: a field, a note, a toast. */
export const RADIUS = 12;

/** Those of whatever lies on the ground by itself: cards, sheets and pop-ups. */
export const CARD_RADIUS = 18;
