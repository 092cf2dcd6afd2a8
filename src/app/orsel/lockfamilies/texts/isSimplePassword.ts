/** Lines and similar patterns on the keypad. */
const patterns = new Set(
  [
    '147258 258147 741852 852741 147369 369147 741963 963741 258369 369258 852963 963852',
    '159357 357159 951753 753951 123789 789123 321987 987321 321654 456123 654987 789456',
  ].flatMap((line) => line.split(' ')),
);

/** Returns whether a lock password of six digits is easy to guess. */
export function isSimplePassword(password: string): boolean {
  const codes = [...password].map((character) => character.charCodeAt(0));
  const hasStep = (step: number) =>
    codes.every((code, index) => index === 0 || code - (codes[index - 1] ?? 0) === step);
  return (
    hasStep(0) ||
    hasStep(1) ||
    hasStep(-1) ||
    password.slice(0, 3) === password.slice(-3) ||
    patterns.has(password)
  );
}
