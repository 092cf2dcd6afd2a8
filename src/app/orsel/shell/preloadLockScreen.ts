/** What a lock's screen is made of. Each of these reads one module, unless it has been read. */
function partsOfLockScreen(): (() => unknown)[] {
  const modules = require.context(
    '..',
    true,
    /^\.\/(lockdetail|framework\/detail|generallock\/records)\/(?!older|.*\.test\.).*\.tsx?$/,
  );
  return modules.keys().map((path) => () => modules(path));
}

/** Milliseconds after which the home stands, with its cards and their pictures. */
const HOME_STANDS = 2000;
/** Milliseconds that a module may take. */
const LONGEST = 5;

/** Reads them while nobody waits for anything: the first lock then opens sooner. */
export function readAhead(): () => void {
  let parts: ReturnType<typeof partsOfLockScreen> | undefined;
  const readSome = (idle: IdleDeadline) => {
    parts ??= partsOfLockScreen();
    while (parts.length > 0 && idle.timeRemaining() > LONGEST) {
      parts.pop()?.();
    }
    if (parts.length > 0) {
      requestIdleCallback(readSome);
    }
  };
  const timer = setTimeout(() => requestIdleCallback(readSome), HOME_STANDS);
  return () => clearTimeout(timer);
}
