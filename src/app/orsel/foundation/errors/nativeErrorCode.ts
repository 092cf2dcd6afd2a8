/** Returns the error code of a native module as a number. Undefined if the error has no numeric code. */
export function nativeErrorCode(error: unknown): number | undefined {
  const code = error instanceof Error && 'code' in error ? error.code : undefined;
  return Number.parseInt(String(code), 10) || undefined;
}
