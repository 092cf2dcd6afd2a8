/**
 * Gives what begins `work`. Whoever wants it while it is under way has it done once more after that, however
 * many do: its beginning may lie before what they know.
 */
export function untilCurrent(work: () => Promise<unknown>): () => Promise<void> {
  let isWanted = false;
  let present: Promise<void> | undefined;
  const go = async () => {
    while (isWanted) {
      isWanted = false;
      await work();
    }
    present = undefined;
  };
  return () => {
    isWanted = true;
    present ??= go();
    return present;
  };
}
