import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { isDialogOpen, subscribeToDialogs } from './openDialogs';
import { waitUntilDoneOrCancelled } from './pendingPresses';

/** Milliseconds before the busy state is shown, so that it doesn't flash for fast operations. */
const BUSY_DELAY_MS = 300;

/**
 * Ignores further presses until the promise returned by `onPress` settles.
 * `isBusy` is true if that takes longer than `BUSY_DELAY_MS` and no dialog or loading indicator covers the
 * screen.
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
      await waitUntilDoneOrCancelled(work);
    } finally {
      isPending.current = false;
      clearTimeout(timer.current);
      setBusy(false);
    }
  };
  // Only busy buttons subscribe. Otherwise each dialog would re-render all buttons of the screen.
  const isCovered = useSyncExternalStore(
    isBusy ? subscribeToDialogs : subscribeToNothing,
    isDialogOpen,
  );
  return { press, isBusy: isBusy && !isCovered };
}

const subscribeToNothing = () => () => undefined;

const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  typeof value === 'object' && value !== null && 'then' in value;
