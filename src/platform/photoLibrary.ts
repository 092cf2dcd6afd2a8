import { Asset, requestPermissionsAsync } from 'expo-media-library';
import type { PhotoLibrary } from './photoLibrary.types';
import { resolveUrl } from './resolveUrl';

export const photoLibrary: PhotoLibrary = {
  // The library tells by the file's name what it is.
  async save(path) {
    const { granted } = await requestPermissionsAsync(true);
    if (!granted) {
      throw new Error('The user lets the app add nothing to the photos');
    }
    await Asset.create(resolveUrl(path));
  },
};
