/** The 16-bit units of a text as numbers; each half of a surrogate pair counts for itself. */
export function codeUnits(text: string): number[] {
  return text.split('').map((unit) => unit.charCodeAt(0));
}

export function textOfUnits(units: ArrayLike<number>): string {
  return Array.from(units, (unit) => String.fromCharCode(unit)).join('');
}
