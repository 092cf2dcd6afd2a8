import { followOfferedCodes } from './keyboard.web';
import { enterWorld } from './simulated/enterWorld';
import { worldOfPage } from './simulated/world';

/** The simulated phone has to tell who it is before anything is drawn. */
export function startPlatform(ready: () => void) {
  const enter = () => {
    followOfferedCodes();
    ready();
  };
  enterWorld(worldOfPage()).then(enter, (error: Error) => {
    document.body.textContent = `${error.message}. Start everything with "npm start".`;
  });
  if (localStorage.length > 0) {
    // Whoever has been here before needs the database at once, and its engine takes a while to load.
    import('./simulated/sqlEngine').then(({ sqlEngine }) => sqlEngine());
  }
}
