const MAX_SCALE = 5;

/** Scale of the content, and the offset of its center from the screen's center. */
export interface Zoom {
  readonly scale: number;
  readonly x: number;
  readonly y: number;
}

interface Point {
  readonly x: number;
  readonly y: number;
}

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Limits the offset so that the content always covers the screen. */
export function clampToScreen({ scale, x, y }: Zoom, { width, height }: Size): Zoom {
  const clamp = (offset: number, size: number) => {
    const maxOffset = ((scale - 1) * size) / 2;
    return Math.min(Math.max(offset, -maxOffset), maxOffset);
  };
  return { scale, x: clamp(x, width), y: clamp(y, height) };
}

/** Changes the scale and keeps the content at the point `at` in place. */
export function zoomTo(targetScale: number, from: Zoom, at: Point, screen: Size): Zoom {
  const scale = Math.min(Math.max(targetScale, 1), MAX_SCALE);
  const factor = scale / from.scale;
  const scaledOffset = (offset: number, point: number, size: number) => {
    const fromCenter = point - size / 2;
    return fromCenter - (fromCenter - offset) * factor;
  };
  const x = scaledOffset(from.x, at.x, screen.width);
  const y = scaledOffset(from.y, at.y, screen.height);
  return clampToScreen({ scale, x, y }, screen);
}
