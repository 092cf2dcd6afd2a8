import { perWorld } from '../world/perWorld';

/**
 * How much larger GIFs are than they have to be, as those of pictures with many details would be. What
 * follows a GIF's end nobody reads.
 */
export const gifs = perWorld(() => ({ bytesPerLine: 0 }));
