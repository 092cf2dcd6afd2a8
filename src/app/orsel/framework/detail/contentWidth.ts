/** Margin at both sides of the screen. */
export const MARGIN = 16;
/** Space between containers. */
export const GAP = 12;

/** Width of a container that fills a row. */
export const contentWidth = (windowWidth: number) => windowWidth - 2 * MARGIN;
