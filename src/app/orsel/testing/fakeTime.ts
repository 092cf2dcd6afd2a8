/** Milliseconds that pass at a time: few enough for an answer to come before a time limit. */
const STEP = 20;
/** Milliseconds for the machine, after which it is given up. */
const PATIENCE = 60_000;
/** Steps after which the machine gets a moment for what it does beside the test, such as finding a host. */
const SPELL = 25;
/** In milliseconds. */
const MOMENT = 5;

// Taken before a test has time stand still.
const now = performance.now.bind(performance);
const later = setTimeout;

/** From here on time waits for the test. What takes none, such as an answer of the simulated cloud, still comes. */
export const holdTime = () =>
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });

/** After `holdTime`: waits for something that takes the app seconds or minutes, without waiting as long. */
export async function quickly<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  work.then(done, done);
  const start = now();
  for (let step = 1; !isDone; step += 1) {
    if (now() - start > PATIENCE) {
      throw new Error('This does not end');
    }
    jest.advanceTimersByTime(STEP);
    await new Promise(setImmediate);
    if (step % SPELL === 0) {
      await new Promise((resolve) => later(resolve, MOMENT));
    }
  }
  return work;
}
