import { settings } from '@orsel/foundation/settings';

/** URL of a drawing in `simulator/media`. */
export const picture = (name: string) => `${settings.publicStorageUrl}/${name}.svg`;
export const video = (name: string) => `${settings.publicStorageUrl}/${name}.mp4`;

/**
 * URL of a device model's document. `appId` is 10000 for locks and 10001 for sanitizers. `folder` is the
 * model's name without special characters.
 */
export const createProfileUrl = (appId: string, folder: string, file: string) =>
  `${settings.publicStorageUrl}/appProfile/${appId}/profile/${folder}/${folder}_${file}.txt`;
