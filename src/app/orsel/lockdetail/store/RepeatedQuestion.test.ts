import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import { RepeatedQuestion } from './RepeatedQuestion';

function ask() {
  const told: unknown[] = [];
  const owner = {
    hasEnded: false,
    isRefreshing: false,
    onFinish: () => undefined,
    onError: ({ code }: BaseException) => told.push(`failed: ${code}`),
  };
  const question = new RepeatedQuestion<string>(owner, (answer) => told.push(answer));
  const request = () => {
    const to = question.next();
    return {
      answer: (data: string) => to.onFinish(new BaseResponse(1, data)),
      fail: (code: number) => to.onError(new BaseException(code)),
    };
  };
  return { told, owner, request };
}

test('what comes after a newer answer is dropped', () => {
  const { told, owner, request } = ask();
  const [first, second, third, fourth] = [request(), request(), request(), request()];
  second.answer('second');
  first.answer('first');
  first.fail(1);
  third.answer('third');
  owner.hasEnded = true;
  fourth.answer('fourth');
  expect(told).toEqual(['second', 'third']);
});

test('a lasting failure is told once, and again to a user who asks', () => {
  const { told, owner, request } = ask();
  request().fail(1);
  request().fail(1);
  request().fail(2);
  request().answer('back');
  request().fail(2);
  owner.isRefreshing = true;
  request().fail(2);
  expect(told).toEqual(['failed: 1', 'failed: 2', 'back', 'failed: 2', 'failed: 2']);
});
