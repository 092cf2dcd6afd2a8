import { isSideways } from './snapRotation';

interface Size {
  readonly width: number;
  readonly height: number;
}

/** The cameras take pictures so much higher than wide. */
const ASPECT_RATIO = 1.67;

/** The place of a picture, once it is turned, that leaves no edge of its slide free. */
export function coverSize(turn: number, { width, height }: Size): Size {
  const base = height / ASPECT_RATIO;
  const scale = isSideways(turn)
    ? Math.max(width / height, height / base)
    : Math.max(width / base, 1);
  const box = { width: base * scale, height: height * scale };
  return isSideways(turn) ? { width: box.height, height: box.width } : box;
}
