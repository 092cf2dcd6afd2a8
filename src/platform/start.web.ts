import { autofillSmsCodes } from './keyboard.web';
import { enterWorld } from './simulated/enterWorld';
import { worldFromPageUrl } from './simulated/world';

/** Calls `ready` when the simulated phone is connected. */
export async function startPlatform(ready: () => void) {
  // Safari has no `requestIdleCallback`.
  globalThis.requestIdleCallback ??= runSoon;
  // Waits until the bundle has run. Adding styles earlier is slow while DevTools or a test is connected.
  await null;
  const entering = enterWorld(worldFromPageUrl());
  // Enables `import()`.
  require('expo');
  // The database engine loads slowly, and returning users need it soon.
  const isFirstVisit = localStorage.length === 0;
  if (!isFirstVisit) {
    loadDatabaseEngine();
  }
  try {
    await entering;
  } catch (error) {
    document.body.textContent = `${(error as Error).message}. Start everything with "npm start".`;
    return;
  }
  autofillSmsCodes();
  // On a phone, a double tap doesn't select text or pictures.
  document.body.style.userSelect = 'none';
  // The scroll bars of a phone take no space.
  const style = document.createElement('style');
  style.textContent = '* { scrollbar-width: none }';
  document.head.append(style);
  ready();
  if (isFirstVisit) {
    requestIdleCallback(loadDatabaseEngine);
  }
}

/** Calls `run` soon, with 10 ms as its idle time. */
function runSoon(run: IdleRequestCallback): number {
  return window.setTimeout(() => {
    const end = performance.now() + 10;
    run({ didTimeout: false, timeRemaining: () => Math.max(0, end - performance.now()) });
  }, 50);
}

const loadDatabaseEngine = async () => (await import('./simulated/sqlEngine')).sqlEngine();
