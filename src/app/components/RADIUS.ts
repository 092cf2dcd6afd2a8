/** The round corners of whatever is a card, a sheet or a box. */
export const RADIUS = 12;
