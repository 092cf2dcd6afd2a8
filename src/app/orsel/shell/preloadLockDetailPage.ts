/** Returns a function for each module of `LockDetailPage`. Calling the function loads the module. */
function lockDetailModules(): (() => unknown)[] {
  const modules = require.context(
    '..',
    true,
    /^\.\/(lockdetail|framework\/detail|generallock\/records)\/(?!older|.*\.test\.).*\.tsx?$/,
  );
  return modules.keys().map((path) => () => modules(path));
}

/** Gives the home screen time to load its cards and pictures first. */
const PRELOAD_DELAY_MS = 2000;
/** Loads the next module only if more idle time than this remains. */
const MODULE_BUDGET_MS = 5;

/**
 * Loads the modules while the app is idle, so that `LockDetailPage` opens faster the first time. Returns a
 * function that cancels this if it hasn't started yet.
 */
export function preloadLockDetailPage(): () => void {
  let modules: ReturnType<typeof lockDetailModules> | undefined;
  const preloadNext = (idle: IdleDeadline) => {
    modules ??= lockDetailModules();
    while (modules.length > 0 && idle.timeRemaining() > MODULE_BUDGET_MS) {
      modules.pop()?.();
    }
    if (modules.length > 0) {
      requestIdleCallback(preloadNext);
    }
  };
  const timer = setTimeout(() => requestIdleCallback(preloadNext), PRELOAD_DELAY_MS);
  return () => clearTimeout(timer);
}
