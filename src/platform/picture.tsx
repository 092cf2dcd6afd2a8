import { Image, type ImageStyle } from 'expo-image';
import type { StyleProp } from 'react-native';
import { resolveUrl } from './resolveUrl';

interface PictureProps {
  /** Of the network, or a file of the phone. */
  url: string;
  fit?: 'cover' | 'contain' | 'fill';
  style?: StyleProp<ImageStyle>;
  accessibilityLabel?: string;
  onLoad?: () => void;
  onError?: () => void;
}

/** A picture that is fetched once and then comes from the phone's cache. */
export function Picture({ url, fit = 'cover', ...others }: PictureProps) {
  // Without a label it is decoration.
  return <Image source={resolveUrl(url)} contentFit={fit} accessibilityLabel="" {...others} />;
}

/** Which of the addresses the cache holds. */
export async function filterCachedPictures(urls: string[]): Promise<string[]> {
  const paths = await Promise.all(urls.map((url) => Image.getCachePathAsync(resolveUrl(url))));
  return urls.filter((_, index) => paths[index]);
}

/** Fetches pictures into the cache. False when one of them could not be had. */
export function prefetchPictures(urls: string[]): Promise<boolean> {
  return Image.prefetch(urls.map(resolveUrl), 'memory-disk');
}

/** Empties the cache. */
export async function clearPictureCache(): Promise<void> {
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()]);
}
