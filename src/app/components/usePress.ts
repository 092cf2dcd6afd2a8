import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { followDialogs, isDialogOpen } from './openDialogs';
import { waitFor } from './pendingPresses';

/** After this time (in milliseconds) people wonder whether anything happens. */
const SHORT_WAIT = 300;

/**
 * What a press begins is not begun again while the user waits for it, where `onPress` gives a promise of its
 * end. `isBusy` says that they have been waiting for a while, with nothing over the screen that says so or asks
 * them something.
 */
export function usePress(onPress: (() => unknown) | undefined) {
  const isWaitedFor = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [isBusy, setBusy] = useState(false);
  useEffect(() => () => clearTimeout(timer.current), []);

  const press = async () => {
    const work = isWaitedFor.current ? undefined : onPress?.();
    if (!isPromise(work)) {
      return;
    }
    isWaitedFor.current = true;
    timer.current = setTimeout(() => setBusy(true), SHORT_WAIT);
    try {
      await waitFor(work);
    } finally {
      isWaitedFor.current = false;
      clearTimeout(timer.current);
      setBusy(false);
    }
  };
  const isCovered = useSyncExternalStore(isBusy ? followDialogs : followNothing, isDialogOpen);
  return { press, isBusy: isBusy && !isCovered };
}

const followNothing = () => () => undefined;

const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  typeof value === 'object' && value !== null && 'then' in value;
