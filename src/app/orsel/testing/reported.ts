import type { Receiver } from '@orsel/foundation/results/Receiver';

/** What an operation reports, for tests; fails with the failure that it reports. */
export const reported = <Data = unknown>(operation: (to: Receiver) => unknown) =>
  new Promise<Data>((resolve, reject) => {
    operation({
      onFinish: (response) => resolve(response.getData() as Data),
      onError: reject,
    });
  });
