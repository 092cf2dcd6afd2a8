import { compareStructural } from 'mobx';
import { BaseException } from '../errors/BaseException';
import { currentSignInId } from '../session/signOutCallbacks';
import type { Operation, Outcome } from './Outcome';

/**
 * In milliseconds: an order that has waited longer for one that failed has lain in a pocket, where no time limit runs.
 * Nobody expects it any more.
 */
const MAX_WAIT_AFTER_FAILURE_MS = 60_000;

interface QueuedCall {
  /** Whose it is: nobody waits for what a former user has ordered, and none of that goes out for the next. */
  readonly account: number;
  readonly method: unknown;
  readonly args: readonly unknown[];
  readonly outcome: Operation<unknown>;
}

/** The last order of each topic, as long as it is under way. */
const lastCalls = new Map<unknown, QueuedCall>();

/** Whoever has stopped waiting for this outcome goes on before whoever asks for it anew. */
async function resolveAfterFirstCaller<Data>(operation: Operation<Data>): Operation<Data> {
  const outcome = await operation;
  await new Promise((resolve) => setTimeout(resolve));
  return outcome;
}

/**
 * For the operations of a controller that change something. They go out one after the other, whichever screens
 * they come from, so that the last one holds. The same once more, while it is under way, is no new order.
 * Operations that set the same thing by several names need a common `topic`. Models that differ only in
 * `@observable accessor` fields count as the same.
 */
export const queued =
  (topic?: string) =>
  <Controller, Args extends unknown[], Data>(
    method: (this: Controller, ...args: Args) => Operation<Data>,
    _: ClassMethodDecoratorContext,
  ) =>
    function (this: Controller, ...args: Args): Operation<Data> {
      const about = topic ?? method;
      const signInId = currentSignInId();
      const present = lastCalls.get(about);
      const former = present?.account === signInId ? present : undefined;
      if (former?.method === method && compareStructural(former.args, args)) {
        return resolveAfterFirstCaller(former.outcome as Operation<Data>);
      }
      const begin = () => method.apply(this, args);
      const latest = Date.now() + MAX_WAIT_AFTER_FAILURE_MS;
      const next = ({ failure }: Outcome<unknown>) => {
        if (currentSignInId() !== signInId) {
          return { failure: new BaseException() };
        }
        return failure && Date.now() > latest ? { failure } : begin();
      };
      const outcome = former ? former.outcome.then(next) : begin();
      const order = { account: signInId, method, args, outcome };
      lastCalls.set(about, order);
      outcome.then(() => {
        if (lastCalls.get(about) === order) {
          lastCalls.delete(about);
        }
      });
      return outcome;
    };
