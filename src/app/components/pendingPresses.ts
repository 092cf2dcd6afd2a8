/** How the waits for what presses have begun are ended. */
const releases = new Set<() => void>();

/** Lasts until the work has ended, or the user doesn't wait for it any more. */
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

/** Whoever doesn't wait any more may press again, for whatever the screen says by then. */
export function releasePendingPresses(): void {
  for (const release of releases) {
    release();
  }
}
