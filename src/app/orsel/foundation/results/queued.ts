import { compareStructural } from 'mobx';
import { BaseException } from '../errors/BaseException';
import { currentSignInId } from '../session/signOutCallbacks';
import type { Operation, Outcome } from './Outcome';

/**
 * If a call fails, the calls that have waited longer than this fail too. The app was probably suspended in
 * between, and the user no longer expects the change.
 */
const MAX_WAIT_AFTER_FAILURE_MS = 60_000;

interface QueuedCall {
  readonly signInId: number;
  readonly method: unknown;
  readonly args: readonly unknown[];
  readonly outcome: Operation<unknown>;
}

/** The last unfinished call for each topic, or for each method without a topic. */
const lastCalls = new Map<unknown, QueuedCall>();

/**
 * For a repeated call. Resolves a moment later, so that the first caller reacts first, for example by closing
 * its screen.
 */
async function resolveAfterFirstCaller<Data>(operation: Operation<Data>): Operation<Data> {
  const outcome = await operation;
  await new Promise((resolve) => setTimeout(resolve));
  return outcome;
}

/**
 * Decorator for controller operations that change something. Runs the calls of an operation one at a time, so
 * that the last change wins. A call that equals the previous, unfinished one shares its outcome.
 *
 * Operations that change the same value need a common `topic`. Arguments are compared by structure, but
 * without `@observable accessor` fields. So don't pass the new value in such a field.
 */
export const queued =
  (topic?: string) =>
  <Controller, Args extends unknown[], Data>(
    method: (this: Controller, ...args: Args) => Operation<Data>,
    _: ClassMethodDecoratorContext,
  ) =>
    function (this: Controller, ...args: Args): Operation<Data> {
      const key = topic ?? method;
      const signInId = currentSignInId();
      const last = lastCalls.get(key);
      const previous = last?.signInId === signInId ? last : undefined;
      if (previous?.method === method && compareStructural(previous.args, args)) {
        return resolveAfterFirstCaller(previous.outcome as Operation<Data>);
      }
      const start = () => method.apply(this, args);
      const deadline = Date.now() + MAX_WAIT_AFTER_FAILURE_MS;
      const runNext = ({ failure }: Outcome<unknown>) => {
        if (currentSignInId() !== signInId) {
          // Without a message, because the user who made the change has signed out.
          return { failure: new BaseException() };
        }
        return failure && Date.now() > deadline ? { failure } : start();
      };
      const outcome = previous ? previous.outcome.then(runNext) : start();
      const call = { signInId, method, args, outcome };
      lastCalls.set(key, call);
      outcome.then(() => {
        if (lastCalls.get(key) === call) {
          lastCalls.delete(key);
        }
      });
      return outcome;
    };
