/** How the waits for what presses have begun are ended. */
const waits = new Set<() => void>();

/** Lasts until the work has ended, or the user doesn't wait for it any more. */
export async function waitFor(work: PromiseLike<unknown>): Promise<void> {
  let end = () => {};
  const left = new Promise<void>((resolve) => {
    end = resolve;
  });
  waits.add(end);
  try {
    await Promise.race([work, left]);
  } finally {
    waits.delete(end);
  }
}

/** Whoever doesn't wait any more may press again, for whatever the screen says by then. */
export function endWaits(): void {
  for (const end of waits) {
    end();
  }
}
