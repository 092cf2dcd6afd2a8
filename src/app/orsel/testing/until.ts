/** Waits for what an open store, its controllers and the simulated world bring about together. */
export async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) {
    await new Promise(setImmediate);
  }
}
