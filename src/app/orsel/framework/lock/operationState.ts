import type { LockUserRow } from '@orsel/cloud/api/responses/locks';

/** How a lock user or one of their keys stands. A change may wait for hours until the lock fetches it. */
export type OperationState = 'active' | 'paused' | 'resuming' | 'pausing';

/** What the cloud knows of a user or a key; now and then it writes the numbers as text. */
export type OperationFields = Pick<LockUserRow, 'status' | 'operatingStatus'>;

const SETTLED = 0;
const RESUMING = 1;
const PAUSING = 2;
const IN_USE = 0;
const PAUSED = 1;

export function operationState({ status, operatingStatus }: OperationFields): OperationState {
  switch (Number(operatingStatus) || SETTLED) {
    case SETTLED:
      return (Number(status) || IN_USE) === IN_USE ? 'active' : 'paused';
    case RESUMING:
      return 'resuming';
    default:
      return 'pausing';
  }
}

/** The lock has not heard of the change yet. */
export function isOperationPending(row: OperationFields): boolean {
  const state = operationState(row);
  return state === 'resuming' || state === 'pausing';
}

/** How the row stands once the cloud has taken an order for it. */
export const withPendingOperation = <Row extends OperationFields>(
  row: Row,
  enable: boolean,
): Row => ({
  ...row,
  operatingStatus: enable ? RESUMING : PAUSING,
});

/** How it stands once such an order has been taken back. */
export const withCancelledOperation = <Row extends OperationFields>(row: Row): Row => ({
  ...row,
  operatingStatus: SETTLED,
  status: operationState(row) === 'resuming' ? PAUSED : IN_USE,
});
