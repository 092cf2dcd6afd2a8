import { Log_W } from '../log/Log';

/** Reads optional external data. If it is invalid, logs that `name` can't be read, and returns undefined. */
export function tryRead<Value>(name: string, read: () => Value): Value | undefined {
  try {
    return read();
  } catch (error) {
    Log_W(`${name} can't be read`, error);
    return undefined;
  }
}
