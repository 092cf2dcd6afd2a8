export const MARGIN = 16;
/** Space between containers. */
export const GAP = 12;

export const contentWidth = (windowWidth: number) => windowWidth - 2 * MARGIN;
