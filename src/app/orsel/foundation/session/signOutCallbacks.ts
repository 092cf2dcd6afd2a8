import { logFault } from '../log/logUnexpectedError';

const drops = new Set<() => void>();
let count = 0;

/**
 * Stands for whoever is signed in. After some waiting it tells whether that is still the same user:
 * nothing of one may end up with the next.
 */
export const presentAccount = (): number => count;

/**
 * For services that keep something of the signed-in user: `drop` runs when the account is left.
 * A service enters itself whenever it is built, so that signing out needs to know none of them.
 */
export function endWithAccount(drop: () => void): void {
  drops.add(drop);
}

export function dropAccountServices(): void {
  count += 1;
  const due = [...drops];
  drops.clear();
  for (const drop of due) {
    try {
      drop();
    } catch (fault) {
      // The others must not outlive the account for it.
      logFault('A service did not end with the account', fault);
    }
  }
}
