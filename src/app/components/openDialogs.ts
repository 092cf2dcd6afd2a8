let count = 0;
const listeners = new Set<() => void>();

function changeCount(by: 1 | -1) {
  count += by;
  for (const listener of listeners) {
    listener();
  }
}

/** Returns a function to call when the dialog closes. */
export function registerOpenDialog(): () => void {
  changeCount(1);
  return () => changeCount(-1);
}

/** True while a popup, a dialog or the loading indicator covers the screen. */
export const isDialogOpen = () => count > 0;

export function subscribeToDialogs(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
