/*
 * Serves the account's message list in pages that start at 1, and marks messages as read.
 */
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { handleCalls } from '../CallHandlers';

export const messages = handleCalls(orselAccountCalls, {
  GET_MY_MESSAGE_LIST: ({ account, fields: { page, pageSize } }) =>
    account.messages.slice((page - 1) * pageSize, page * pageSize),

  SET_MY_MESSAGE_READ({ account, fields }) {
    // Every message up to and including `time` becomes read, not a single one.
    account.messages = account.messages.map((message) =>
      message.time <= fields.time ? { ...message, read: 1 } : message,
    );
  },
});
