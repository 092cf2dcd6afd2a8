export type RunExclusive = <Result>(work: () => Promise<Result>) => Promise<Result>;

/** Returns a function that runs async tasks one at a time, in the order of the calls. */
export function createMutex(): RunExclusive {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const result = last.then(work);
    // The caller receives the error. The next task runs anyway.
    last = result.catch(() => undefined);
    return result;
  };
}
