import type { ViewerRecord } from '../routes';

/** A record with an optional picture or video. */
export interface RecordWithMedia {
  readonly name: string;
  /** Seconds. */
  readonly time: number;
  readonly imageUrl?: string;
  readonly videoUrl?: string;
  /** True if the picture failed to load. */
  readonly loadError?: boolean;
}

/** Returns the parameters of the image viewer, which starts with the pressed picture. */
export function toImageViewerParams(records: readonly RecordWithMedia[] = [], pressed?: string) {
  const shown = records.filter(({ imageUrl, loadError }) => imageUrl && !loadError);
  const imageDatas = shown.map(
    ({ name, time, imageUrl }): ViewerRecord => ({
      name,
      time: time * 1000,
      imageUrl,
    }),
  );
  const currentIndex = shown.findLastIndex(({ imageUrl }) => imageUrl === pressed);
  return { imageDatas, currentIndex: Math.max(currentIndex, 0) };
}

/** Returns the parameters of the video viewer. `pressed` is the index of the record in the list. */
export function toVideoViewerParams(records: readonly RecordWithMedia[] = [], pressed?: number) {
  const shown = records.filter(({ imageUrl, videoUrl }) => imageUrl || videoUrl);
  const videoDatas = shown.map(
    ({ name, time, imageUrl, videoUrl }): ViewerRecord => ({
      name,
      time: time * 1000,
      videoUrl,
      imageUrl,
    }),
  );
  const chosen = pressed === undefined ? undefined : records[pressed];
  return { videoDatas, currentIndex: Math.max(chosen ? shown.indexOf(chosen) : 0, 0) };
}
