import { Log_W } from './Log';

/** Logs a bug without interrupting the caller. In development it also goes to the console. */
export function logUnexpectedError(message: string, error: unknown): void {
  Log_W(message, error);
  if (__DEV__) {
    console.error(message, error);
  }
}
