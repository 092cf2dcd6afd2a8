/**
 * Returns a function that runs `work`. Calls during a run are merged into one further run, because the
 * current run may have read old data. `work` must not reject.
 */
export function coalesceCalls(work: () => Promise<unknown>): () => Promise<void> {
  let isRequested = false;
  let running: Promise<void> | undefined;
  const run = async () => {
    while (isRequested) {
      isRequested = false;
      await work();
    }
    running = undefined;
  };
  return () => {
    isRequested = true;
    running ??= run();
    return running;
  };
}
