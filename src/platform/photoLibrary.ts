import { Asset, requestPermissionsAsync } from 'expo-media-library';
import type { PhotoLibrary } from './photoLibrary.types';
import { resolveUrl } from './resolveUrl';

export const photoLibrary: PhotoLibrary = {
  async save(path) {
    // `true` requests permission only to add photos, not to read them.
    const { granted } = await requestPermissionsAsync(true);
    if (!granted) {
      throw new Error('The user has denied access to the photo library');
    }
    await Asset.create(resolveUrl(path));
  },
};
