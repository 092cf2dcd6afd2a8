import type { ViewerRecord } from '../routes';

/** A row of a record screen that may have a picture or a film. */
export interface RecordWithMedia {
  readonly name: string;
  /** In seconds. */
  readonly time: number;
  readonly imageUrl?: string;
  readonly videoUrl?: string;
  /** The screen could not show its picture. */
  readonly loadError?: boolean;
}

/** What the image viewer shows, and where it begins: at the picture that was pressed. */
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

/** The same for the video viewer; `pressed` is the record's place in the list. */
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
