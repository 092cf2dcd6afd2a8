/** Time from the start of the Gregorian calendar (1582) to 1970, in units of 100 ns. */
const GREGORIAN_OFFSET = 0x01b21dd213814000n;
const UNITS_PER_MILLISECOND = 10_000n;

let lastTime = 0n;

/** Creates a time-based UUID (RFC 4122, version 1). Each UUID has a later time than the one before. */
export function createUuidV1(): string {
  const now = BigInt(Date.now()) * UNITS_PER_MILLISECOND + GREGORIAN_OFFSET;
  lastTime = now > lastTime ? now : lastTime + 1n;
  const time = lastTime.toString(16).padStart(15, '0');
  // The highest two bits, "10", mark the RFC's variant.
  const clockSequence = (0x8000 + Math.floor(Math.random() * 0x4000)).toString(16);
  // The RFC allows a random number instead of the MAC address if its multicast bit is set, here by the "1".
  const node = `${randomHex(1)}1${randomHex(10)}`;
  return `${time.slice(7)}-${time.slice(3, 7)}-1${time.slice(0, 3)}-${clockSequence}-${node}`;
}

function randomHex(digits: number): string {
  return Array.from({ length: digits }, () => Math.floor(Math.random() * 16).toString(16)).join('');
}
