/**
 * By how many degrees the pictures of a lock's camera are to be turned, so that the visitor stands
 * upright. `configInfo` is the lock's configuration as the cloud keeps it.
 */
export function snapRotation(configInfo: unknown): number {
  const { snapRotation: turn } = (configInfo ?? {}) as { snapRotation?: unknown };
  return Number(turn) || 0;
}

export type QuarterTurn = 0 | 90 | 180 | 270;

/** The same where only whole quarters make sense; any other value counts as none. */
export function quarterTurn(configInfo: unknown): QuarterTurn {
  const turn = snapRotation(configInfo);
  return turn === 90 || turn === 180 || turn === 270 ? turn : 0;
}

export const isSideways = (turn: number) => turn === 90 || turn === 270;
