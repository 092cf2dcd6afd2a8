import { Log_W } from '../log/Log';

/** Reads something from outside that the app can do without. What can't be read is told in the log. */
export function tryParse<Value>(what: string, read: () => Value): Value | undefined {
  try {
    return read();
  } catch (error) {
    Log_W(`${what} can't be read`, error);
    return undefined;
  }
}
