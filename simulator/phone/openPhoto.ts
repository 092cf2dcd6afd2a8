/** A picture, ready to be changed. Its library is loaded here because few tests need one. */
export async function openPhoto(source: string | Uint8Array) {
  const { default: sharp } = await import('sharp');
  return sharp(source);
}
