/** Callbacks that release the presses that are still pending. */
const releases = new Set<() => void>();

/** Resolves when `work` settles or the press is released. */
export async function waitForPendingPress(work: PromiseLike<unknown>): Promise<void> {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  releases.add(release);
  try {
    await Promise.race([work, released]);
  } finally {
    releases.delete(release);
  }
}

/**
 * Releases all pending presses, e.g. when the user cancels the loading indicator. The buttons then accept
 * presses again.
 */
export function releasePendingPresses(): void {
  for (const release of releases) {
    release();
  }
}
