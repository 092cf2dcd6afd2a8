export interface PhotoLibrary {
  /** Copies a picture or a video of the app into the phone's own library. */
  save(path: string, kind: 'photo' | 'video'): Promise<void>;
}
