export interface ImagePicker {
  openCamera(options: PickerOptions): Promise<PickedImage>;
  openAlbum(options: PickerOptions): Promise<PickedImage>;
  /** Each picked image is to be forgotten in the end: then nothing stays of it on the phone. */
  discard(path: string): Promise<void>;
}

/** The person frames the part of the picture to keep; it comes as a JPEG of this size. */
export interface PickerOptions {
  width: number;
  height: number;
  /** From 0 to 1. */
  quality: number;
  cancelText: string;
  confirmText: string;
  /** While the album looks for the photo. */
  loadingText: string;
}

export interface PickedImage {
  /** Plain, without "file://". */
  path: string;
  width: number;
  height: number;
  /** Base64. */
  data: string;
}

/** The `code` of the error with which picking fails. */
export type PickerFailure =
  | 'cancelled'
  | 'unsupportedImage'
  | 'noCameraPermission'
  | 'noLibraryPermission'
  | 'cameraFailed'
  | 'albumFailed'
  | 'other';
