import type { Receiver } from '@orsel/foundation/results/Receiver';

/** Under which request type an operation ended, and with what: its data, or the code of its failure. */
export const outcomeOf = (operation: (to: Receiver) => unknown) =>
  new Promise<readonly ['finish' | 'error', type: number | undefined, unknown]>((resolve) => {
    operation({
      onFinish: (answer) => resolve(['finish', answer.getRequestType(), answer.getData()]),
      onError: (failure) => resolve(['error', failure.getRequestType(), failure.code]),
    });
  });
