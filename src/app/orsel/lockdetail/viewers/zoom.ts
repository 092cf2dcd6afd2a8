const MAX_SCALE = 5;

/** How much larger than the screen something is, and how far its middle lies from the screen's. */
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

/** No edge comes further in than the screen's own. */
export function clampToScreen({ scale, x, y }: Zoom, { width, height }: Size): Zoom {
  const within = (offset: number, size: number) => {
    const most = ((scale - 1) * size) / 2;
    return Math.min(Math.max(offset, -most), most);
  };
  return { scale, x: within(x, width), y: within(y, height) };
}

/** What lies at the point `at` of the screen stays there. */
export function zoomTo(wanted: number, from: Zoom, at: Point, screen: Size): Zoom {
  const scale = Math.min(Math.max(wanted, 1), MAX_SCALE);
  const growth = scale / from.scale;
  const moved = (offset: number, place: number, size: number) => {
    const fromMiddle = place - size / 2;
    return fromMiddle - (fromMiddle - offset) * growth;
  };
  const x = moved(from.x, at.x, screen.width);
  const y = moved(from.y, at.y, screen.height);
  return clampToScreen({ scale, x, y }, screen);
}
