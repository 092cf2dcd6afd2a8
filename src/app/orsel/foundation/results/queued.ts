import { compareStructural } from 'mobx';
import { BaseException } from '../errors/BaseException';
import { presentAccount } from '../session/signOutCallbacks';
import type { Operation, Outcome } from './Outcome';

/**
 * In milliseconds: an order that has waited longer for one that failed has lain in a pocket, where no time limit runs.
 * Nobody expects it any more.
 */
const LATEST = 60_000;

interface Order {
  /** Whose it is: nobody waits for what a former user has ordered, and none of that goes out for the next. */
  readonly account: number;
  readonly send: unknown;
  readonly wish: readonly unknown[];
  readonly outcome: Operation<unknown>;
}

/** The last order of each topic, as long as it is under way. */
const last = new Map<unknown, Order>();

/** Whoever has stopped waiting for this outcome goes on before whoever asks for it anew. */
async function later<Data>(operation: Operation<Data>): Operation<Data> {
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
export const oneByOne =
  (topic?: string) =>
  <Controller, Wish extends unknown[], Data>(
    send: (this: Controller, ...wish: Wish) => Operation<Data>,
    _: ClassMethodDecoratorContext,
  ) =>
    function (this: Controller, ...wish: Wish): Operation<Data> {
      const about = topic ?? send;
      const account = presentAccount();
      const present = last.get(about);
      const former = present?.account === account ? present : undefined;
      if (former?.send === send && compareStructural(former.wish, wish)) {
        return later(former.outcome as Operation<Data>);
      }
      const begin = () => send.apply(this, wish);
      const latest = Date.now() + LATEST;
      const next = ({ failure }: Outcome<unknown>) => {
        if (presentAccount() !== account) {
          return { failure: new BaseException() };
        }
        return failure && Date.now() > latest ? { failure } : begin();
      };
      const outcome = former ? former.outcome.then(next) : begin();
      const order = { account, send, wish, outcome };
      last.set(about, order);
      outcome.then(() => {
        if (last.get(about) === order) {
          last.delete(about);
        }
      });
      return outcome;
    };
