/** The number with which a native module refused, if any. It comes as text, among texts that are none. */
export function nativeErrorCode(refusal: unknown): number | undefined {
  const code = refusal instanceof Error && 'code' in refusal ? refusal.code : undefined;
  return Number.parseInt(String(code), 10) || undefined;
}
