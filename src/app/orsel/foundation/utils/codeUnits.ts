/**
 * Converts text to UTF-16 code units and back, keeping surrogate halves separate.
 */
export function toCodeUnits(text: string): number[] {
  return text.split('').map((unit) => unit.charCodeAt(0));
}

export function textFromCodeUnits(units: ArrayLike<number>): string {
  return Array.from(units, (unit) => String.fromCharCode(unit)).join('');
}
