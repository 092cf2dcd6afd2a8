/*
 * Checks that damaged input neither hides intact frames nor causes logged errors. The first test
 * feeds chunks straight to a `LockFrameReader`. The second sends random messages by two routes:
 * directly into `handleMessage`, or as TCP events that pass through `PeripheralBleService` before
 * reaching the same handler. A fixed seed makes failures repeatable.
 */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { managedLock } from './BleMessageController';
import { encodeLockFrame, LockFrameReader } from './link/lockFrames';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PeripheralBleService } from './PeripheralBleService';

// Logging would call the simulated phone, which doesn't run here.
jest.mock('@orsel/foundation/log/Log');

const first = encodeLockFrame(18, [1, 2, 3]);
const second = encodeLockFrame(133, []);
const expectedFrames = [
  { command: 18, payload: Uint8Array.of(1, 2, 3) },
  { command: 133, payload: new Uint8Array() },
];
// Frames with a wrong payload length: 0x2001 exceeds the limit, and 200 is more than the 3 bytes that follow.
const tooLong = [0xa5, 0x5a, 18, 0, 1, 0x20];
/**
 * The frames that follow are far shorter than 200 bytes, so a reader that waited for the whole
 * payload would never report them.
 */
const incomplete = [0xa5, 0x5a, 18, 0, 200, 0, 1, 2, 3];

test.each([
  ['joined in one chunk', [[...first, ...second]]],
  ['split into single bytes', [...first, ...second].map((byte) => [byte])],
  [
    'between invalid bytes',
    [
      [7, 0xa5, 0xa5],
      [...first, 0xa5],
      [9, 0x5a, ...second],
    ],
  ],
  ['after a frame that is too long', [[...tooLong, ...first, ...second]]],
  ['after an incomplete frame', [incomplete, first, second]],
])('finds frames %s', (_, chunks) => {
  // One reader takes all chunks of a case, because a frame's bytes may be spread over several
  // reads.
  const reader = new LockFrameReader();
  expect(chunks.flatMap((chunk) => reader.read(Uint8Array.from(chunk)))).toEqual(expectedFrames);
});

/** Returns the same random numbers in each run. */
function createRandomInt(seed: number) {
  let state = seed;
  return (limit: number) => {
    // `>>> 0` keeps the state unsigned, so results lie between 0 and `limit` - 1. Seed 1 gives
    // 1015568748 first, which becomes 60 for a limit of 256.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}

test('survives 100,000 damaged messages over Bluetooth and TCP', () => {
  const randomInt = createRandomInt(1);
  const codes = Object.values(ble).filter((value) => typeof value === 'number');
  const randomBytes = Uint8Array.from({ length: 50_000 }, () => randomInt(256));
  // `slice` copies, so zeroing the start of a payload leaves the shared pool unchanged.
  const randomSlice = (length: number) => {
    const start = randomInt(randomBytes.length - length);
    return randomBytes.slice(start, start + length);
  };
  /** Usually has a realistic length and a success code. */
  const randomPayload = () => {
    const bytes = randomSlice(randomInt(8) ? randomInt(160) : randomInt(3000));
    // Three in four payloads start with two zero bytes, so parsers get past the result code.
    return randomInt(4) ? bytes.fill(0, 0, 2) : bytes;
  };
  const randomCode = () =>
    randomInt(10) ? (codes[randomInt(codes.length)] ?? 0) : randomInt(0x10000);

  const consoleError = jest.spyOn(console, 'error').mockImplementation();
  const controller = managedLock();
  let received = 0;
  PeripheralBleService.getInstance().init((command, bytes) => {
    received += 1;
    controller.handleMessage(command, bytes);
  });
  const receiveOverTcp = (bytes: Uint8Array) =>
    AppEventBus.emit(EventType.EVENT_TYPE_ON_TCP_SOCKET_RECEIVE_MESSAGE, bytes);

  for (let count = 0; count < 100_000; count += 1) {
    if (count % 2) {
      controller.handleMessage(randomCode(), randomPayload());
    } else {
      const frame = encodeLockFrame(randomCode(), randomPayload());
      if (randomInt(3) === 0) {
        // Hits the six header bytes or the two after them, where damage affects framing and result
        // codes.
        frame[randomInt(Math.min(frame.length, 8))] = randomInt(256);
      }
      // One in five messages is cut at the front and may start in the middle of a frame.
      receiveOverTcp(randomInt(5) ? frame : frame.subarray(randomInt(frame.length)));
    }
  }
  expect(consoleError).not.toHaveBeenCalled();
  expect(received).toBeGreaterThan(10_000);

  // An undamaged message still arrives.
  received = 0;
  // The reader may still hold part of the last damaged frame. Exactly one message must come out
  // regardless.
  receiveOverTcp(first);
  expect(received).toBe(1);
});
