import { isSideways } from './snapRotation';

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Height divided by width of the camera's pictures. */
const ASPECT_RATIO = 1.67;

/** Returns the size that a picture must have after its rotation to cover the whole slide. */
export function coverSize(turn: number, { width, height }: Size): Size {
  // An unrotated picture that is as high as the slide has this width. `scale` then enlarges it until neither
  // side is shorter than the slide's.
  const pictureWidth = height / ASPECT_RATIO;
  const scale = isSideways(turn)
    ? Math.max(width / height, height / pictureWidth)
    : Math.max(width / pictureWidth, 1);
  const box = { width: pictureWidth * scale, height: height * scale };
  return isSideways(turn) ? { width: box.height, height: box.width } : box;
}
