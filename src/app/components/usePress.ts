import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { isDialogOpen, subscribeToDialogs } from './openDialogs';
import { waitForPendingPress } from './pendingPresses';

/** After this time (in milliseconds) people wonder whether anything happens. */
const BUSY_DELAY_MS = 300;

/**
 * What a press begins is not begun again while the user waits for it, where `onPress` gives a promise of its
 * end. `isBusy` says that they have been waiting for a while, with nothing over the screen that says so or asks
 * them something.
 */
export function usePress(onPress: (() => unknown) | undefined) {
  const isPending = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [isBusy, setBusy] = useState(false);
  useEffect(() => () => clearTimeout(timer.current), []);

  const press = async () => {
    const work = isPending.current ? undefined : onPress?.();
    if (!isPromise(work)) {
      return;
    }
    isPending.current = true;
    timer.current = setTimeout(() => setBusy(true), BUSY_DELAY_MS);
    try {
      await waitForPendingPress(work);
    } finally {
      isPending.current = false;
      clearTimeout(timer.current);
      setBusy(false);
    }
  };
  const isCovered = useSyncExternalStore(
    isBusy ? subscribeToDialogs : subscribeToNothing,
    isDialogOpen,
  );
  return { press, isBusy: isBusy && !isCovered };
}

const subscribeToNothing = () => () => undefined;

const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  typeof value === 'object' && value !== null && 'then' in value;
