import type { LockUserRow } from '@orsel/cloud/api/responses/locks';

/** The state of a lock user or key. A change may be pending for hours, until the lock receives it. */
export type SuspensionState = 'active' | 'paused' | 'resuming' | 'pausing';

/** Fields of a user or key from the cloud, which sometimes sends the numbers as strings. */
export type OperationFields = Pick<LockUserRow, 'status' | 'operatingStatus'>;

// Values of `operatingStatus`
const SETTLED = 0;
const RESUMING = 1;
const PAUSING = 2;
// Values of `status`
const IN_USE = 0;
const PAUSED = 1;

export function suspensionState({ status, operatingStatus }: OperationFields): SuspensionState {
  switch (Number(operatingStatus) || SETTLED) {
    case SETTLED:
      return (Number(status) || IN_USE) === IN_USE ? 'active' : 'paused';
    case RESUMING:
      return 'resuming';
    default:
      return 'pausing';
  }
}

export function isOperationPending(row: OperationFields): boolean {
  const state = suspensionState(row);
  return state === 'resuming' || state === 'pausing';
}

/** Returns the row as the cloud will return it after accepting the change. */
export const withPendingOperation = <Row extends OperationFields>(
  row: Row,
  enable: boolean,
): Row => ({
  ...row,
  operatingStatus: enable ? RESUMING : PAUSING,
});

/** Returns the row as the cloud will return it after cancelling the pending change. */
export const withCancelledOperation = <Row extends OperationFields>(row: Row): Row => ({
  ...row,
  operatingStatus: SETTLED,
  status: suspensionState(row) === 'resuming' ? PAUSED : IN_USE,
});
