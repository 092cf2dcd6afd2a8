export type RunExclusive = <Result>(work: () => Promise<Result>) => Promise<Result>;

/** Gives a function that starts each piece of work when the ones before it have ended. */
export function createMutex(): RunExclusive {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const result = last.then(work);
    // Whoever asked for it hears of a failure; the next one's turn comes all the same.
    last = result.catch(() => undefined);
    return result;
  };
}
