/**
 * Returns the degrees by which the snapshots of the lock's camera must be rotated to be upright.
 * `configInfo`: the lock's configuration from the cloud.
 */
export function snapRotation(configInfo: unknown): number {
  const { snapRotation: turn } = (configInfo ?? {}) as { snapRotation?: unknown };
  return Number(turn) || 0;
}

export type QuarterTurn = 0 | 90 | 180 | 270;

/** Like `snapRotation`, for code that supports only steps of 90 degrees. */
export function quarterTurn(configInfo: unknown): QuarterTurn {
  const turn = snapRotation(configInfo);
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}

export const isSideways = (turn: number) => turn === 90 || turn === 270;
