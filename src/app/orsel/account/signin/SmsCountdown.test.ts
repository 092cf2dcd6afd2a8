import { SmsCountdown } from './SmsCountdown';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function every(milliseconds: number, work: () => void) {
  const timer = setInterval(work, milliseconds);
  return () => clearInterval(timer);
}

test('another code may be asked for after a minute, also of an app that slept', () => {
  const countdown = new SmsCountdown(every);
  const caption = () => countdown.caption('Send', ' seconds');
  countdown.start();
  expect([countdown.isRunning, caption()]).toEqual([true, 'Send']);
  jest.advanceTimersByTime(1000);
  expect(caption()).toBe('59 seconds');

  jest.setSystemTime(Date.now() + 30_000);
  jest.advanceTimersByTime(1000);
  expect(caption()).toBe('28 seconds');
  jest.advanceTimersByTime(27_000);
  expect(caption()).toBe('1 seconds');
  jest.advanceTimersByTime(1000);
  expect([countdown.isRunning, caption(), jest.getTimerCount()]).toEqual([false, 'Send', 0]);
});
