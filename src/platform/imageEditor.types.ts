export interface ImageEditor {
  /** The file:// address of a JPEG with the part that was cut out. */
  crop(url: string, part: CropArea): Promise<string>;
  /** The file:// address of a JPEG turned clockwise. */
  rotate(url: string, degrees: 90 | 180 | 270): Promise<string>;
}

export interface CropArea {
  offset: { x: number; y: number };
  size: { width: number; height: number };
  /** The size of the result. */
  displaySize: { width: number; height: number };
}
