import { createCallBuilders, flag, shape, text } from '@orsel/cloud/api/call';
import { perWorld } from '../../world/perWorld';
import type { Account } from '../accounts/Account';
import { handleCalls } from '../CallHandlers';

const { get, post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });
const path = '/api/pages/notifications';

/** Calls of the web page with the notification settings. */
const notificationPageCalls = {
  PAGE_GET_NOTIFICATIONS: get(path, {}, { response: shape<{ muted: string[] }>() }),
  PAGE_SET_NOTIFICATION: post(path, { kind: text, isOn: flag }),
};

const muted = perWorld(() => new Map<Account, readonly string[]>());

export const notificationPage = handleCalls(notificationPageCalls, {
  PAGE_GET_NOTIFICATIONS: ({ world, account }) => ({
    muted: [...(muted(world).get(account) ?? [])],
  }),
  PAGE_SET_NOTIFICATION({ world, account, fields }) {
    const { kind, isOn } = fields;
    const others = (muted(world).get(account) ?? []).filter((mutedKind) => mutedKind !== kind);
    muted(world).set(account, isOn ? others : [...others, kind]);
  },
});
