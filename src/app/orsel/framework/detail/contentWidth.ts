/** What the screen leaves free at both sides, and between its containers. */
export const MARGIN = 16;
export const GAP = 12;

/** Of a container that takes the whole width. */
export const contentWidth = (windowWidth: number) => windowWidth - 2 * MARGIN;
