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
      answer: { value: 'pay', choices: { pay: 'Pay', refuse: 'No money', leave: 'Leave' } },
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
    title: 'Payments arrive',
    group: 'Cloud',
    fields: {
      delay: {
        value: (world) => paymentApp(world).delay,
        choices: { soon: 'At once', late: 'Late', never: 'Never' },
      },
    },
    run(world, { delay }) {
      paymentApp(world).delay = delay as PaymentDelay;
    },
  }),
];
