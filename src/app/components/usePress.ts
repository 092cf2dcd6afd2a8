import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { followDialogs, isDialogOpen } from './openDialogs';
import { tellRepeatedPress } from './repeatedPresses';

/** After this time (in milliseconds) people wonder whether anything happens. */
const SHORT_WAIT = 300;

/**
 * What a press begins is not begun again before it has ended, where `onPress` gives a promise of that.
 * `isBusy` says that the user has been waiting for a while, with nothing over the screen that says so or
 * asks them something.
 */
export function usePress(onPress: (() => unknown) | undefined) {
  /** When the last press was, while what it has begun goes on. */
  const begun = useRef<number>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [isBusy, setBusy] = useState(false);
  useEffect(() => () => clearTimeout(timer.current), []);

  const press = async () => {
    if (begun.current !== undefined) {
      tellRepeatedPress(begun.current);
      return;
    }
    const work = onPress?.();
    if (!isPromise(work)) {
      return;
    }
    begun.current = Date.now();
    timer.current = setTimeout(() => setBusy(true), SHORT_WAIT);
    try {
      await work;
    } finally {
      begun.current = undefined;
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
