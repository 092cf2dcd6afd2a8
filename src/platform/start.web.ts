import { autofillSmsCodes } from './keyboard.web';
import { enterWorld } from './simulated/enterWorld';
import { worldFromPageUrl } from './simulated/world';

/** The simulated phone has to tell who it is before anything is drawn. */
export async function startPlatform(ready: () => void) {
  // Until the bundle itself has run. Its first line of style would have a browser that is being watched,
  // by its own tools or by a test, read the whole bundle again, to tell where in it that line stands.
  await null;
  const entering = enterWorld(worldFromPageUrl());
  require('expo');
  // The database's engine takes a while to load. Whoever has been here before needs it soon.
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
  // On a phone a double tap marks no text and no picture.
  document.body.style.userSelect = 'none';
  ready();
  if (isFirstVisit) {
    requestIdleCallback(loadDatabaseEngine);
  }
}

const loadDatabaseEngine = async () => (await import('./simulated/sqlEngine')).sqlEngine();
