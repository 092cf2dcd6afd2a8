import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { openStore } from '@orsel/testing/openStore';
import { SmsCode } from './SmsCode';

class CodeStore extends BasePageStore {
  readonly name = 'CodeStore';
  readonly sms = new SmsCode(this);
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Requests a new code while the field contains an old one. */
async function requestCode({ typedMeanwhile = '', response = {} }) {
  const store = new CodeStore();
  const { unmount } = openStore(store);
  const { sms } = store;
  sms.setEnteredCode('former');
  let respond: (outcome: Outcome<{ code?: string }>) => void = () => undefined;
  const operation: Operation<{ code?: string }> = new Promise((resolve) => {
    respond = resolve;
  });
  const request = sms.requestCode(operation, () => undefined);
  if (typedMeanwhile) {
    sms.setEnteredCode(typedMeanwhile);
  }
  // A cancel must not discard the response, because the SMS arrives anyway.
  store.pendingTasks.cancelAll();
  respond({ data: response });
  await request;
  return { sms, close: unmount };
}

test.each([
  ['clears the previous code', {}, ''],
  ['keeps a code that the user has entered in the meantime', { typedMeanwhile: '12 3' }, '123'],
  ['fills in a code from the response', { typedMeanwhile: '12', response: { code: '123' } }, '123'],
])('%s', async (_, options, expectedCode) => {
  const { sms, close } = await requestCode(options);
  expect(sms.enteredCode).toBe(expectedCode);
  close();
});

test('hides the loading indicator before the user can cancel it and request a second code', async () => {
  const store = new CodeStore();
  const { screen, unmount } = openStore(store);
  store.sms.requestCode(new Promise(() => {}), () => undefined);
  expect(screen.overlays.loadingView.isOpen).toBe(true);
  // After three seconds, the user could cancel it.
  await jest.advanceTimersByTimeAsync(2999);
  expect(screen.overlays.loadingView.isOpen).toBe(false);
  unmount();
});

test('allows the next request after a minute, even if timers were paused in the background', async () => {
  const { sms, close } = await requestCode({});
  const caption = () => sms.getLabelOrCountdown('Send', ' seconds');
  expect([sms.wasSentRecently, caption()]).toEqual([true, 'Send']);
  jest.advanceTimersByTime(1000);
  expect(caption()).toBe('59 seconds');

  jest.setSystemTime(Date.now() + 30_000);
  jest.advanceTimersByTime(28_000);
  expect(caption()).toBe('1 seconds');
  jest.advanceTimersByTime(1000);
  expect([sms.wasSentRecently, caption()]).toEqual([false, 'Send']);
  close();
});
