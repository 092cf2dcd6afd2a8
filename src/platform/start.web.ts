import { followOfferedCodes } from './keyboard.web';
import { enterWorld } from './simulated/enterWorld';
import { worldOfPage } from './simulated/world';

/** The simulated phone has to tell who it is before anything is drawn. */
export async function startPlatform(ready: () => void) {
  // Until the bundle itself has run. Its first line of style would have a browser that is being watched,
  // by its own tools or by a test, read the whole bundle again, to tell where in it that line stands.
  await null;
  const entering = enterWorld(worldOfPage());
  require('expo');
  if (localStorage.length > 0) {
    // Whoever has been here before needs the database soon, and its engine takes a while to load.
    import('./simulated/sqlEngine').then(({ sqlEngine }) => sqlEngine());
  }
  try {
    await entering;
  } catch (failure) {
    document.body.textContent = `${(failure as Error).message}. Start everything with "npm start".`;
    return;
  }
  followOfferedCodes();
  ready();
}
