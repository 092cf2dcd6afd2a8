import { settings } from '@orsel/foundation/settings';

/** URL of a drawing in `simulator/media`. */
export const picture = (name: string) => `${settings.publicStorageUrl}/${name}.svg`;
export const video = (name: string) => `${settings.publicStorageUrl}/${name}.mp4`;

/**
 * URL of a device model's document. `category` is 10000 for locks and 10001 for sanitizers. `folder` is the
 * model's name without special characters.
 */
export const createProfileUrl = (category: string, folder: string, file: string) =>
  `${settings.publicStorageUrl}/appProfile/${category}/profile/${folder}/${folder}_${file}.txt`;
