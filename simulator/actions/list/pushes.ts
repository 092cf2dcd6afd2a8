import { JPushType } from '@orsel/cloud/push/JPushType';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { action } from '../Action';

/** Those that need no more than a text. */
const messages = {
  [JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER]: 'Low battery',
  [JPushType.JPUSH_LOCK_UNUSUAL_SHAKE]: 'The lock was shaken',
  [JPushType.JPUSH_LOCK_UNUSUAL_PRIZE]: 'The lock was prised',
  [JPushType.JPUSH_CLOSE_DOOR_REMIND]: 'The door stands open',
  [JPushType.JPUSH_LOCK_RECORD]: 'New record (refreshes the list)',
};

export const pushActions = [
  action({
    name: 'sendMessage',
    title: 'Send a message to the app',
    group: 'Cloud',
    fields: {
      type: {
        label: 'What happened',
        value: String(JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER),
        choices: messages,
      },
      data: { label: 'Text', value: 'Have a look at your front door.' },
    },
    run({ phone }, { type, data }) {
      phone.receiveMessage({ type: Number(type), data });
    },
  }),

  action({
    name: 'sendNotification',
    title: 'Send a notification',
    group: 'Cloud',
    fields: { text: { label: 'Text', value: 'Your cloud storage has a new plan.' } },
    run({ phone }, { text }) {
      const type = CONSTANT.HOME_NOTIFY_TYPE_SERVICE_CHANGE;
      phone.receiveNotification('Quillmarsh', text, { type, text });
    },
  }),
];
