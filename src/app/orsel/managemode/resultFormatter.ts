/**
 * How an order about `name` has ended, for whoever doesn't wait for that and is elsewhere by then. `good`: what
 * the lock answers when it is done.
 */
export const resultFormatter =
  (name: string, done: string, failureText: string, successCodes: readonly number[] = [0]) =>
  (answer: number | { readonly retCode: number }): string => {
    const code = typeof answer === 'number' ? answer : answer.retCode;
    return `“${name}”${successCodes.includes(code) ? done : failureText}`;
  };
