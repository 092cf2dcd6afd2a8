import { perWorld } from '../world/perWorld';

/**
 * Makes new GIFs as large as if the picture had many details: appends this number of bytes for each line of
 * pixels. Programs ignore data after the end of a GIF.
 */
export const gifPadding = perWorld(() => ({ bytesPerLine: 0 }));
