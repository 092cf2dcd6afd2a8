import { type PaymentDelay, paymentApp } from '../../phone/PaymentApp';
import type { World } from '../../world/World';
import { action, actionOn } from '../Action';

function pendingPayment(world: World) {
  const app = paymentApp(world);
  const order = app.pendingOrder;
  return order && { app, order };
}

export const paymentActions = [
  actionOn(pendingPayment, {
    name: 'answerPayment',
    title: 'Payment',
    group: 'Phone',
    fields: {
      answer: { value: 'pay', choices: { pay: 'Pay', refuse: 'Fail', leave: 'Cancel' } },
    },
    run({ app, order }, { answer }) {
      if (answer === 'leave') {
        app.leave();
      } else if (answer === 'pay') {
        app.pay(order);
      } else {
        app.refuse(order);
      }
    },
  }),

  action({
    name: 'delayPayments',
    title: 'Payments',
    group: 'Cloud',
    fields: {
      delay: {
        value: (world) => paymentApp(world).delay,
        choices: { soon: 'Instant', late: 'Delayed', never: 'Lost' },
      },
    },
    run(world, { delay }) {
      paymentApp(world).delay = delay as PaymentDelay;
    },
  }),
];
