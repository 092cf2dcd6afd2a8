/** The address under which this device finds a page, a picture or a file of the phone. */
export function resolveUrl(address: string): string {
  return address.startsWith('/')
    ? `file://${address.split('/').map(encodeURIComponent).join('/')}`
    : address;
}
