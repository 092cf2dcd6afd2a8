/**
 * Returns a function that turns the lock's result code into a message for a user who has left the screen.
 * `name`: the user, key or setting that was changed.
 */
export const resultFormatter =
  (name: string, successText: string, failureText: string, successCodes: readonly number[] = [0]) =>
  (answer: number | { readonly retCode: number }): string => {
    const code = typeof answer === 'number' ? answer : answer.retCode;
    return `“${name}”${successCodes.includes(code) ? successText : failureText}`;
  };
