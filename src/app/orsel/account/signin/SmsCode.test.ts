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

/** Has a code sent while another one stands there. */
async function ask({ typedMeanwhile = '', answer = {} }) {
  const store = new CodeStore();
  const { close } = openStore(store);
  const { sms } = store;
  sms.setTyped('former');
  let end: (outcome: Outcome<{ code?: string }>) => void = () => undefined;
  const operation: Operation<{ code?: string }> = new Promise((resolve) => {
    end = resolve;
  });
  const asking = sms.requestCode(operation, () => undefined);
  if (typedMeanwhile) {
    sms.setTyped(typedMeanwhile);
  }
  // Their SMS comes all the same.
  store.pendingTasks.cancelAll();
  end({ data: answer });
  await asking;
  return { sms, close };
}

test.each([
  ['voids the code before it', {}, ''],
  ['leaves what the user has typed: their SMS was faster', { typedMeanwhile: '12 3' }, '123'],
  ['may bring the code itself', { typedMeanwhile: '12', answer: { code: '123' } }, '123'],
])('the answer to "Send" %s', async (_, course, typed) => {
  const { sms, close } = await ask(course);
  expect(sms.typed).toBe(typed);
  close();
});

test('the wait for an answer ends before anybody may leave it, and ask for a second code', async () => {
  const store = new CodeStore();
  const { screen, close } = openStore(store);
  store.sms.requestCode(new Promise(() => {}), () => undefined);
  expect(screen.overlays.loadingView.isOpen).toBe(true);
  await jest.advanceTimersByTimeAsync(2999);
  expect(screen.overlays.loadingView.isOpen).toBe(false);
  close();
});

test('another code may be asked for after a minute, also of an app that slept', async () => {
  const { sms, close } = await ask({});
  const caption = () => sms.caption('Send', ' seconds');
  expect([sms.isSent, caption()]).toEqual([true, 'Send']);
  jest.advanceTimersByTime(1000);
  expect(caption()).toBe('59 seconds');

  jest.setSystemTime(Date.now() + 30_000);
  jest.advanceTimersByTime(28_000);
  expect(caption()).toBe('1 seconds');
  jest.advanceTimersByTime(1000);
  expect([sms.isSent, caption()]).toEqual([false, 'Send']);
  close();
});
