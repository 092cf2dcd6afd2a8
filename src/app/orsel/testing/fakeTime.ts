/** Milliseconds that pass at a time: few enough for an answer to come before a time limit. */
const STEP_MS = 20;
/** Milliseconds for the machine, after which it is given up. */
const MAX_REAL_TIME_MS = 60_000;
/** Steps after which the machine gets a moment for what it does beside the test, such as finding a host. */
const STEPS_PER_BREAK = 25;
/** In milliseconds. */
const BREAK_MS = 5;

// Taken before a test has time stand still.
const now = performance.now.bind(performance);
const later = setTimeout;

/** From here on time waits for the test. What takes none, such as an answer of the simulated cloud, still comes. */
export const freezeTime = () =>
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });

/** After `holdTime`: waits for something that takes the app seconds or minutes, without waiting as long. */
export async function fastForward<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  work.then(done, done);
  const start = now();
  for (let step = 1; !isDone; step += 1) {
    if (now() - start > MAX_REAL_TIME_MS) {
      throw new Error('This does not end');
    }
    jest.advanceTimersByTime(STEP_MS);
    await new Promise(setImmediate);
    if (step % STEPS_PER_BREAK === 0) {
      await new Promise((resolve) => later(resolve, BREAK_MS));
    }
  }
  return work;
}
