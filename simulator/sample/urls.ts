import { settings } from '@orsel/foundation/settings';

/** Address of a drawing in `simulator/media`. */
export const picture = (name: string) => `${settings.publicStorageUrl}/${name}.svg`;
export const video = (name: string) => `${settings.publicStorageUrl}/${name}.mp4`;

/** Where the documents of a device model lie. `folder`: the model's name without special characters. */
export const createProfileUrl = (appId: string, folder: string, file: string) =>
  `${settings.publicStorageUrl}/appProfile/${appId}/profile/${folder}/${folder}_${file}.txt`;
