/** Milliseconds for an attempt whose answer nobody needs any more. */
const TIME_TO_ARRIVE = 2000;

/** By the request: its further attempts that were on their way when the first answer came. */
const latecomers = new Map<string, Promise<unknown>>();

/** They may still take effect, and of two orders the later one has to hold: it waits for them. */
export const lastOf = (request: string) => latecomers.get(request);

/** Lets them arrive before they are broken off. */
export function letArrive(
  request: string,
  attempts: readonly Promise<unknown>[],
  breakOff: () => void,
): void {
  const time = new Promise((resolve) => setTimeout(resolve, TIME_TO_ARRIVE));
  const end = Promise.race([Promise.allSettled(attempts), time]).then(() => {
    latecomers.delete(request);
    breakOff();
  });
  latecomers.set(request, end);
}
