/*
 * Defines the two calls of the notification page and answers them from one map per world, which
 * holds the muted kinds of each account. Only muted kinds are stored, so an account without an
 * entry has everything switched on.
 */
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

const mutedKinds = perWorld(() => new Map<Account, readonly string[]>());

export const notificationPage = handleCalls(notificationPageCalls, {
  PAGE_GET_NOTIFICATIONS: ({ world, account }) => ({
    muted: [...(mutedKinds(world).get(account) ?? [])],
  }),
  PAGE_SET_NOTIFICATION({ world, account, fields }) {
    const { kind, isOn } = fields;
    const others = (mutedKinds(world).get(account) ?? []).filter((mutedKind) => mutedKind !== kind);
    // `kind` was filtered out before it is added again, so muting it twice still leaves one entry.
    mutedKinds(world).set(account, isOn ? others : [...others, kind]);
  },
});
