/*
 * Builds the rows of the older home screens from the account's device cards, once for Tolvin and
 * once for D1 locks. Both lists filter the same cards by architecture and rename fields to what
 * each screen expects. The details and last unlock records come from the simulated locks
 * themselves, not from the cards.
 */
import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { d1Locks } from '../../devices/d1/d1Locks';
import { HOUR } from '../../world/Clock';
import type { Account } from '../accounts/Account';
import { handleCalls } from '../CallHandlers';
import { requireLock } from '../locks/lockUsers';
import { requireDeviceBySerial } from '../requireDeviceBySerial';

// The older home screens have a separate list for each lock family.

const getRows = (account: Account, architecture: string) =>
  account.cardRows().filter(({ architectureType }) => architectureType === architecture);

/**
 * A missing battery value gives `power` 0 and `powerUnknow` true, which tells an unknown level
 * from an empty battery. `id` is only the position in this list, so it can change when a lock is
 * removed.
 */
export const tolvinHome = handleCalls(orselLockCalls, {
  GET_LOCK_LIST: ({ account }) =>
    getRows(account, 'Tolvin').map(({ sn = '', nickname = '', extData, ...row }, index) => ({
      id: index + 1,
      name: nickname,
      lockSn: sn,
      status: extData?.status ?? 0,
      power: extData?.batteryValue ?? 0,
      powerUnknow: extData?.batteryValue === undefined,
      online: Boolean(extData?.online),
      battery: extData?.batteryValue ?? 0,
      showType: extData?.showType ?? 0,
      mobiles: '',
      lastUpdateTime: row.bindTime ?? 0,
      connectType: row.connectType ?? 1,
      master: row.master ?? false,
      deviceModel: row.deviceModel ?? '',
    })),

  // An online lock was active just now, an offline one five hours ago. The first entry of
  // `unlocks` is used as the latest; with no entries, `lastUnlockRecord` is undefined.
  GET_LOCK_HOME_DETAIL(request) {
    const { lockSn } = request.fields;
    const { extData } = requireDeviceBySerial(request, lockSn);
    const [last] = requireLock(request, lockSn).unlocks;
    return {
      door: extData?.door,
      power: extData?.batteryValue,
      powerUnknow: extData?.batteryValue === undefined,
      online: extData?.online,
      activeTime: request.world.clock.now() - (extData?.online ? 0 : 5 * HOUR),
      // Remote unlocking is switched on.
      remoteAuth: 1,
      lastUnlockRecord: last && {
        operationType: last.operationType,
        producer: '',
        timestamp: last.time,
        type: last.keyType,
        userName: last.keyDisplayName,
        currentUser: last.currentUser,
        userId: last.userId,
      },
    };
  },
});

export const d1Home = handleCalls(d1Calls, {
  GET_LOCK_LIST: ({ account }) =>
    getRows(account, 'D1').map(({ sn = '', nickname = '', master = false, deviceModel = '' }) => ({
      lockSn: sn,
      nickname,
      master,
      deviceModel,
    })),

  // Takes serials joined by commas and returns an object keyed by serial. For `A,B` where B is
  // unknown or was never unlocked, the result has only the key `A`.
  GET_LOCK_LAST_UNLOCK_RECORD: ({ world, fields }) =>
    Object.fromEntries(
      fields.lockSns.split(',').flatMap((serial) => {
        const [last] = d1Locks(world).get(serial)?.unlocks ?? [];
        // 0 means that the door was opened.
        return last ? [[serial, { ...last, unlockResult: 0 }]] : [];
      }),
    ),
});
