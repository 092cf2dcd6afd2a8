/** True if the browser prefers reduced motion. Always true in tests, which have no `matchMedia`. */
export const isMotionReduced = (): boolean =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? true;
