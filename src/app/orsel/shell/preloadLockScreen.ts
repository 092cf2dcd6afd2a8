/** What a lock's screen is made of. Each of these reads one module, unless it has been read. */
function lockScreenModules(): (() => unknown)[] {
  const modules = require.context(
    '..',
    true,
    /^\.\/(lockdetail|framework\/detail|generallock\/records)\/(?!older|.*\.test\.).*\.tsx?$/,
  );
  return modules.keys().map((path) => () => modules(path));
}

/** Milliseconds after which the home stands, with its cards and their pictures. */
const PRELOAD_DELAY_MS = 2000;
/** Milliseconds that a module may take. */
const MODULE_BUDGET_MS = 5;

/** Reads them while nobody waits for anything: the first lock then opens sooner. */
export function preloadLockScreen(): () => void {
  let parts: ReturnType<typeof lockScreenModules> | undefined;
  const preloadNext = (idle: IdleDeadline) => {
    parts ??= lockScreenModules();
    while (parts.length > 0 && idle.timeRemaining() > MODULE_BUDGET_MS) {
      parts.pop()?.();
    }
    if (parts.length > 0) {
      requestIdleCallback(preloadNext);
    }
  };
  const timer = setTimeout(() => requestIdleCallback(preloadNext), PRELOAD_DELAY_MS);
  return () => clearTimeout(timer);
}
