/**
 * How an order about `name` has ended, for whoever doesn't wait for that and is elsewhere by then. `good`: what
 * the lock answers when it is done.
 */
export const endOf =
  (name: string, done: string, complaint: string, good: readonly number[] = [0]) =>
  (answer: number | { readonly retCode: number }): string => {
    const code = typeof answer === 'number' ? answer : answer.retCode;
    return `“${name}”${good.includes(code) ? done : complaint}`;
  };
