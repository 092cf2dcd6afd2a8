import { isSideways } from './snapRotation';

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Height divided by width of the camera's pictures. */
const ASPECT_RATIO = 1.67;

/** Returns the size that a picture must have after its rotation to cover the whole slide. */
export function coverSize(turn: number, { width, height }: Size): Size {
  const ratio = isSideways(turn) ? 1 / ASPECT_RATIO : ASPECT_RATIO;
  const pictureWidth = Math.max(width, height / ratio);
  return { width: pictureWidth, height: pictureWidth * ratio };
}
