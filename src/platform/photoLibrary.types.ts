export interface PhotoLibrary {
  /** Copies a photo or a video to the phone's photo library. */
  save(path: string, kind: 'photo' | 'video'): Promise<void>;
}
