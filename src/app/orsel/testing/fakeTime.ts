/** Fake milliseconds per step. Small, so that responses arrive before timeouts fire. */
const STEP_MS = 20;
const MAX_REAL_TIME_MS = 60_000;
/** Steps between two breaks, which let real I/O finish, such as a DNS lookup. */
const STEPS_PER_BREAK = 25;
const BREAK_MS = 5;

// The real functions, saved before a test installs fake timers.
const realNow = performance.now.bind(performance);
const realSetTimeout = setTimeout;

/** Installs fake timers. Promises and immediates still run, so the simulated cloud still responds. */
export const freezeTime = () =>
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });

/** Advances the fake timers until `work` settles. Call `freezeTime` first. */
export async function fastForward<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false;
  const markDone = () => {
    isDone = true;
  };
  work.then(markDone, markDone);
  const start = realNow();
  for (let step = 1; !isDone; step += 1) {
    if (realNow() - start > MAX_REAL_TIME_MS) {
      throw new Error("The promise doesn't settle");
    }
    jest.advanceTimersByTime(STEP_MS);
    await new Promise(setImmediate);
    if (step % STEPS_PER_BREAK === 0) {
      await new Promise((resolve) => realSetTimeout(resolve, BREAK_MS));
    }
  }
  return work;
}
