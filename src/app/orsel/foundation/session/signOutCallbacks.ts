import { logUnexpectedError } from '../log/logUnexpectedError';

const callbacks = new Set<() => void>();
let signInId = 0;

/**
 * Stands for whoever is signed in. After some waiting it tells whether that is still the same user:
 * nothing of one may end up with the next.
 */
export const currentSignInId = (): number => signInId;

/**
 * For services that keep something of the signed-in user: `drop` runs when the account is left.
 * A service enters itself whenever it is built, so that signing out needs to know none of them.
 */
export function onSignOut(drop: () => void): void {
  callbacks.add(drop);
}

export function runSignOutCallbacks(): void {
  signInId += 1;
  const due = [...callbacks];
  callbacks.clear();
  for (const drop of due) {
    try {
      drop();
    } catch (error) {
      // The others must not outlive the account for it.
      logUnexpectedError('A service did not end with the account', error);
    }
  }
}
