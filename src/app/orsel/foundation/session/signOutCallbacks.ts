import { logUnexpectedError } from '../log/logUnexpectedError';

const callbacks = new Set<() => void>();
let signInId = 0;

/**
 * Identifies the current sign-in. Compare it before and after an `await`, so that one user's data never
 * reaches the next.
 */
export const currentSignInId = (): number => signInId;

/** Services must use this to discard the data of the signed-in user. */
export function onNextSignOut(callback: () => void): void {
  callbacks.add(callback);
}

export function runSignOutCallbacks(): void {
  signInId += 1;
  const pending = [...callbacks];
  callbacks.clear();
  for (const callback of pending) {
    try {
      callback();
    } catch (error) {
      // The other callbacks must still run.
      logUnexpectedError('A sign-out callback failed', error);
    }
  }
}
