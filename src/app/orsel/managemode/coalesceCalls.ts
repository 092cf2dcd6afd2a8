/**
 * Gives what begins `work`. Whoever wants it while it is under way has it done once more after that, however
 * many do: its beginning may lie before what they know.
 */
export function coalesceCalls(work: () => Promise<unknown>): () => Promise<void> {
  let isRequested = false;
  let running: Promise<void> | undefined;
  const go = async () => {
    while (isRequested) {
      isRequested = false;
      await work();
    }
    running = undefined;
  };
  return () => {
    isRequested = true;
    running ??= go();
    return running;
  };
}
