/*
 * Simulates loading, caching, saving and rotating pictures without decoding any image data. The
 * image view and `prefetch` share `fetchPicture`, which only finds out whether a picture can be
 * loaded. Successful prefetches are remembered as URLs in `cachedUrls`, from which
 * `getCachePathAsync` derives a path, so no cached file is written. Saving to the library and
 * rotating are left to facilities of the simulated phone.
 */
import { perWorld } from '@simulator/world/perWorld';
import type { World } from '@simulator/world/World';
import { Emitter, expoModule, facility, type NativeViewMock } from '../NativeModuleMock';
import { sendHttpRequest } from '../network';

/** URLs of the pictures in the disk cache. */
const cachedUrls = perWorld(() => new Set<string>());

interface Source {
  readonly uri: string;
}

/**
 * Resolves if the picture can be loaded and rejects otherwise. A URI that starts with neither
 * "file:" nor "http" passes without any check.
 */
async function fetchPicture(world: World, url: string) {
  if (url.startsWith('file:')) {
    // Throws if the file is missing.
    world.phone.files.read(decodeURIComponent(url));
  } else if (url.startsWith('http')) {
    const { status, fullBody } = await sendHttpRequest(world, { method: 'GET', url });
    // The status arrives before the body, so without this wait an interrupted download would count
    // as loaded.
    await fullBody;
    if (status !== 200) {
      throw new Error(`Status code: ${status}`);
    }
  }
}

const imageView: NativeViewMock = {
  attributes: ['source', 'accessibilityLabel'],
  events: ['Load', 'Error'],
  async show({ world }, { source }, raise) {
    // Only the first source is used. The defaults keep a missing or empty `source` from throwing
    // outside the `try` block.
    const [{ uri } = { uri: '' }] = (source ?? []) as Source[];
    try {
      await fetchPicture(world, uri);
      raise('topLoad', { source: { url: uri, width: 40, height: 50 }, cacheType: 'none' });
    } catch (error) {
      raise('topError', { error: String(error) });
    }
  },
};

export const images = expoModule(
  'ExpoImage',
  ({ world }) => ({
    // The app doesn't use this class.
    Image: Emitter,
    getCachePathAsync: async (url: string) =>
      cachedUrls(world).has(url) ? `/app/caches/pictures/${encodeURIComponent(url)}` : null,
    async prefetch(urls: string[]) {
      const downloads = urls.map(async (url) => {
        await fetchPicture(world, url);
        // Runs only after a successful fetch, so a picture that failed to load stays out of the
        // cache.
        cachedUrls(world).add(url);
      });
      // One failure doesn't stop the other downloads. If one of three URLs fails, the other two
      // are cached and the result is false.
      const outcomes = await Promise.allSettled(downloads);
      return outcomes.every(({ status }) => status === 'fulfilled');
    },
    async clearDiskCache() {
      cachedUrls(world).clear();
    },
    clearMemoryCache: async () => undefined,
  }),
  imageView,
);

export const mediaLibrary = expoModule('ExpoMediaLibraryNext', (phone) => ({
  Asset: class extends Emitter {
    /**
     * The file extension alone decides the type: a URI that ends in ".mp4" is saved as a video,
     * everything else as a photo.
     */
    static create = (uri: string) =>
      facility(phone, 'PhotoLibrary').save(uri, /\.mp4$/.test(uri) ? 'video' : 'photo');
  },
  // The package extends these classes when it loads.
  Album: Emitter,
  Query: Emitter,
  requestPermissionsAsync: async () => ({
    granted: !phone.world.phone.refusedPermissions.has('photos'),
  }),
}));

export const manipulator = expoModule('ExpoImageManipulator', (phone) => ({
  manipulate(url: string) {
    // Holds the URI after the edits requested so far. `rotate` has to return the context at once,
    // so each edit is chained to this promise.
    let edited = Promise.resolve(url);
    const context = {
      rotate(degrees: 90 | 180 | 270) {
        // Each rotation works on the result of the one before. After `rotate(90).rotate(180)`, the
        // second call receives the URI that the first one produced.
        edited = edited.then((uri) => facility(phone, 'ImageEditor').rotate(uri, degrees));
        return context;
      },
      renderAsync: async () => ({
        async saveAsync() {
          const { files } = phone.world.phone;
          // Waits for all queued rotations. If one of them failed, its error surfaces here.
          const editedUri = await edited;
          // The simulated phone saves edited pictures in `edited`, expo-image-manipulator in
          // `ImageManipulator`.
          const uri = editedUri.replace('/edited/', '/ImageManipulator/');
          files.move(editedUri, uri);
          return { uri };
        },
      }),
    };
    return context;
  },
}));
