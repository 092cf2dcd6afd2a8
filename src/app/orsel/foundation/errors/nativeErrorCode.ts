/** Native modules report their error codes as strings. */
export function nativeErrorCode(error: unknown): number | undefined {
  const code = error instanceof Error && 'code' in error ? error.code : undefined;
  return Number.parseInt(String(code), 10) || undefined;
}
