/** Opens a picture for editing. The library is loaded here because few tests need it. */
export async function openPhoto(source: string | Uint8Array) {
  const { default: sharp } = await import('sharp');
  return sharp(source);
}
