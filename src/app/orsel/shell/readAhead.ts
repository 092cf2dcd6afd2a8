/** What a lock's screen is made of. Each module is read when it is first asked for. */
const modules = require.context(
  '..',
  true,
  /^\.\/(lockdetail|framework\/detail|generallock\/records)\/(?!older|.*\.test\.).*\.tsx?$/,
);

/** Milliseconds after which the home stands, with its cards and their pictures. */
const HOME_STANDS = 2000;
/** Milliseconds that a module may take. */
const LONGEST = 5;

/** Reads them while nobody waits for anything: the first lock then opens sooner. */
export function readAhead(): () => void {
  let paths: string[] | undefined;
  const readSome = (idle: IdleDeadline) => {
    paths ??= modules.keys();
    while (paths.length > 0 && idle.timeRemaining() > LONGEST) {
      modules(paths.pop() ?? '');
    }
    if (paths.length > 0) {
      requestIdleCallback(readSome);
    }
  };
  const timer = setTimeout(() => requestIdleCallback(readSome), HOME_STANDS);
  return () => clearTimeout(timer);
}
