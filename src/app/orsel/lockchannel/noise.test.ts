/*
 * Checks that damaged input neither hides intact lock messages nor causes console errors. One test
 * feeds a frame reader two known frames amid garbage. The other sends repeatable random messages
 * to a single controller, alternately by direct call and as frames on the TCP event, then confirms
 * that an intact frame still arrives.
 */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { managedLock } from './BleMessageController';
import { LockFrameReader, lockFrame } from './link/lockFrames';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PeripheralBleService } from './PeripheralBleService';

// Its lines would go to a phone that isn't there.
jest.mock('@orsel/foundation/log/Log');

const first = lockFrame(18, [1, 2, 3]);
const second = lockFrame(133, []);
const found = [
  { command: 18, payload: Uint8Array.of(1, 2, 3) },
  { command: 133, payload: new Uint8Array() },
];
const tooLong = [0xa5, 0x5a, 18, 0, 1, 0x20];
/**
 * Announces 200 payload bytes, but only 3 follow.
 */
const longer = [0xa5, 0x5a, 18, 0, 200, 0, 1, 2, 3];

test.each([
  ['joined', [[...first, ...second]]],
  ['byte by byte', [...first, ...second].map((byte) => [byte])],
  [
    'behind garbage',
    [
      [7, 0xa5, 0xa5],
      [...first, 0xa5],
      [9, 0x5a, ...second],
    ],
  ],
  ['behind one that is too long', [[...tooLong, ...first, ...second]]],
  ['behind one that announces more than it has', [longer, first, second]],
])('finds frames that come %s', (_, pieces) => {
  const reader = new LockFrameReader();
  expect(pieces.flatMap((piece) => reader.read(Uint8Array.from(piece)))).toEqual(found);
});

/** The same numbers at every run. */
function dice(seed: number) {
  let state = seed;
  return (sides: number) => {
    // `Math.imul` and `>>> 0` keep the state an unsigned 32-bit number, so results run from 0 to
    // `sides - 1`. Seed 1 gives 1,015,568,748 first, which is 60 for 256 sides.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * sides);
  };
}

test('100,000 damaged messages over both links do no harm', () => {
  const roll = dice(1);
  const codes = Object.values(ble).filter((value) => typeof value === 'number');
  const randomBytes = Uint8Array.from({ length: 50_000 }, () => roll(256));
  const noise = (length: number) => {
    // `slice` copies, so zeroing the start of a payload leaves the shared pool random.
    const start = roll(randomBytes.length - length);
    return randomBytes.slice(start, start + length);
  };
  /** Mostly of a sensible length, and mostly a success. */
  const payload = () => {
    const bytes = noise(roll(8) ? roll(160) : roll(3000));
    // Three in four payloads start with two zero bytes, which `PayloadReader.retCode` reads as
    // success, so parsing goes on to the later fields.
    return roll(4) ? bytes.fill(0, 0, 2) : bytes;
  };
  const code = () => (roll(10) ? (codes[roll(codes.length)] ?? 0) : roll(0x10000));

  const loud = jest.spyOn(console, 'error').mockImplementation();
  const controller = managedLock();
  let received = 0;
  PeripheralBleService.getInstance().init((command, bytes) => {
    received += 1;
    controller.handleMessage(command, bytes);
  });
  const overTcp = (bytes: Uint8Array) =>
    AppEventBus.emit(EventType.EVENT_TYPE_ON_TCP_SOCKET_RECEIVE_MESSAGE, bytes);

  for (let count = 0; count < 100_000; count += 1) {
    if (count % 2) {
      controller.handleMessage(code(), payload());
    } else {
      const frame = lockFrame(code(), payload());
      if (roll(3) === 0) {
        // Hits only the first 8 bytes, where damage affects the framing and not just the payload.
        frame[roll(Math.min(frame.length, 8))] = roll(256);
      }
      overTcp(roll(5) ? frame : frame.subarray(roll(frame.length)));
    }
  }
  expect(loud).not.toHaveBeenCalled();
  // Without this, the test would also pass if no frame ever got through.
  expect(received).toBeGreaterThan(10_000);

  received = 0;
  overTcp(first);
  expect(received).toBe(1);
});
