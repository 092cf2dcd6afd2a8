export interface ImageEditor {
  /** Returns the file:// URL of the cropped picture, a JPEG. */
  crop(url: string, part: CropArea): Promise<string>;
  /** Rotates clockwise. Returns the file:// URL of the result, a JPEG. */
  rotate(url: string, degrees: 90 | 180 | 270): Promise<string>;
}

export interface CropArea {
  offset: { x: number; y: number };
  size: { width: number; height: number };
  /** Size of the result. */
  displaySize: { width: number; height: number };
}
