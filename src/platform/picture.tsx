import { Image, type ImageStyle } from 'expo-image';
import type { StyleProp } from 'react-native';
import { resolveUrl } from './resolveUrl';

interface PictureProps {
  /** A web URL or the path of a file on the phone. */
  url: string;
  fit?: 'cover' | 'contain' | 'fill';
  style?: StyleProp<ImageStyle>;
  accessibilityLabel?: string;
  onLoad?: () => void;
  onError?: () => void;
}

/** An image that is downloaded once and then cached on the phone. */
export function Picture({ url, fit = 'cover', ...others }: PictureProps) {
  // Without a label, the screen reader skips the image.
  return <Image source={resolveUrl(url)} contentFit={fit} accessibilityLabel="" {...others} />;
}

export async function findCachedPictures(urls: string[]): Promise<string[]> {
  const paths = await Promise.all(urls.map((url) => Image.getCachePathAsync(resolveUrl(url))));
  return urls.filter((_, index) => paths[index]);
}

/** Downloads images into the cache. Returns false if one of them failed. */
export function prefetchPictures(urls: string[]): Promise<boolean> {
  return Image.prefetch(urls.map(resolveUrl), 'memory-disk');
}

export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()]);
}
