/** One function for each pending press. It lets the button accept presses again. */
const releases = new Set<() => void>();

/** Settles like `work`, or resolves earlier if `releasePendingPresses` is called. */
export async function waitUntilDoneOrCancelled(work: PromiseLike<unknown>): Promise<void> {
  let release = () => {};
  const cancelled = new Promise<void>((resolve) => {
    release = resolve;
  });
  releases.add(release);
  try {
    await Promise.race([work, cancelled]);
  } finally {
    releases.delete(release);
  }
}

/** Makes all buttons accept presses again, e.g. when the user cancels the loading indicator. */
export function releasePendingPresses(): void {
  for (const release of releases) {
    release();
  }
}
