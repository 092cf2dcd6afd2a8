import { compareStructural } from 'mobx';
import type { Operation } from './Outcome';

interface Order {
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
 * Operations that set the same thing by several names need a common `topic`.
 */
export const oneByOne =
  (topic?: string) =>
  <Controller, Wish extends unknown[], Data>(
    send: (this: Controller, ...wish: Wish) => Operation<Data>,
    _: ClassMethodDecoratorContext,
  ) =>
    function (this: Controller, ...wish: Wish): Operation<Data> {
      const about = topic ?? send;
      const former = last.get(about);
      if (former?.send === send && compareStructural(former.wish, wish)) {
        return later(former.outcome as Operation<Data>);
      }
      const begin = () => send.apply(this, wish);
      const outcome = former ? former.outcome.then(begin) : begin();
      const order = { send, wish, outcome };
      last.set(about, order);
      outcome.then(() => {
        if (last.get(about) === order) {
          last.delete(about);
        }
      });
      return outcome;
    };
