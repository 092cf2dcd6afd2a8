let count = 0;
const listeners = new Set<() => void>();

function change(by: 1 | -1) {
  count += by;
  for (const listener of listeners) {
    listener();
  }
}

/** Gives back the function that tells of the end. */
export function registerOpenDialog(): () => void {
  change(1);
  return () => change(-1);
}

/** Whether something lies over the screen that asks or tells the user something, or has them wait. */
export const isDialogOpen = () => count > 0;

export function subscribeToDialogs(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
