import type { ViewerRecord } from '../routes';

export interface RecordWithMedia {
  readonly name: string;
  /** Seconds. */
  readonly time: number;
  readonly imageUrl?: string;
  readonly videoUrl?: string;
  /** True if the picture failed to load. */
  readonly loadError?: boolean;
}

export function toImageViewerParams(records: readonly RecordWithMedia[] = [], pressedUrl?: string) {
  const shown = records.filter(({ imageUrl, loadError }) => imageUrl && !loadError);
  const imageDatas = shown.map(
    ({ name, time, imageUrl }): ViewerRecord => ({
      name,
      time: time * 1000,
      imageUrl,
    }),
  );
  const currentIndex = shown.findLastIndex(({ imageUrl }) => imageUrl === pressedUrl);
  return { imageDatas, currentIndex: Math.max(currentIndex, 0) };
}

/** The video viewer also shows the pictures of records without a video. */
export function toVideoViewerParams(
  records: readonly RecordWithMedia[] = [],
  pressedIndex?: number,
) {
  const shown = records.filter(({ imageUrl, videoUrl }) => imageUrl || videoUrl);
  const videoDatas = shown.map(
    ({ name, time, imageUrl, videoUrl }): ViewerRecord => ({
      name,
      time: time * 1000,
      videoUrl,
      imageUrl,
    }),
  );
  const chosen = pressedIndex === undefined ? undefined : records[pressedIndex];
  return { videoDatas, currentIndex: Math.max(chosen ? shown.indexOf(chosen) : 0, 0) };
}
