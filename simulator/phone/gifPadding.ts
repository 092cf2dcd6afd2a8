import { perWorld } from '../world/perWorld';

/**
 * Bytes to append to a GIF for each line of pixels, to simulate the large file of a detailed picture. Programs
 * ignore data after the end of a GIF.
 */
export const gifPadding = perWorld(() => ({ bytesPerLine: 0 }));
