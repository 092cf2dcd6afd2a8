import { Log_W } from './Log';

/** For a mistake in our own code that must not stop anything else: logged, and loud for developers. */
export function logUnexpectedError(place: string, fault: unknown): void {
  Log_W(place, fault);
  if (__DEV__) {
    console.error(place, fault);
  }
}
