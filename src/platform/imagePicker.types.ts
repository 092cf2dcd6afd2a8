export interface ImagePicker {
  openCamera(options: PickerOptions): Promise<PickedImage>;
  openAlbum(options: PickerOptions): Promise<PickedImage>;
  /**
   * Call this once for each picked image, when it is no longer needed. The temporary files of all images are
   * deleted together, after the last one has been discarded.
   */
  discard(path: string): Promise<void>;
}

/** The user crops the picture. The result is a JPEG of this size. */
export interface PickerOptions {
  width: number;
  height: number;
  /** From 0 to 1. */
  quality: number;
  cancelText: string;
  confirmText: string;
  /** Shown while the album loads the photo. */
  loadingText: string;
}

export interface PickedImage {
  /** Without "file://". */
  path: string;
  width: number;
  height: number;
  /** Base64. */
  data: string;
}

/** The `code` of the errors thrown by the picker. */
export type PickerFailure =
  | 'cancelled'
  | 'unsupportedImage'
  | 'noCameraPermission'
  | 'noLibraryPermission'
  | 'cameraFailed'
  | 'albumFailed'
  | 'other';
