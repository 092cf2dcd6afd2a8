/** Loads `sharp` only when it is needed, because few tests use it. */
export async function openPhoto(source: string | Uint8Array) {
  const { default: sharp } = await import('sharp');
  return sharp(source);
}
