import type { D1UnlockRecord, DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { UnlockRecord } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { generalLocks } from './GeneralLocalManagerController';
import type { DeviceDynamicRecord } from './records/DeviceDynamicRecord';

interface Identified {
  /** Hash that identifies the row in lists. */
  readonly md5Value: string;
}

export type TolvinRecord = UnlockRecord & Identified;
export type D1Record = D1UnlockRecord & Identified;
export type LockRecord = TolvinRecord | D1Record | DeviceDynamicRecord;

export const isDynamicRecord = (record: LockRecord): record is DeviceDynamicRecord =>
  'recordType' in record;
export const isD1Record = (record: LockRecord): record is D1Record => 'openTime' in record;
export const isTolvinRecord = (record: LockRecord): record is TolvinRecord =>
  !isDynamicRecord(record) && !isD1Record(record);

export interface NewAlarms {
  readonly hasUnseenAlarms: boolean;
  /** The newest alarms. Only set for General locks. */
  readonly alarms?: readonly DeviceDynamicRecord[];
}

export interface LastRecords extends Pick<NewAlarms, 'hasUnseenAlarms'> {
  readonly records: readonly LockRecord[];
  /** True if the names of some users couldn't be loaded. */
  readonly hasMissingNames?: boolean;
}

/** Cloud operations that are available for the locks of all families. */
export interface LockCloud {
  users(): Operation<readonly (ListedUser | DeviceUser)[]>;
  /**
   * User changes that the lock hasn't applied yet. `optType`: one of
   * GENERAL_LOCK_USER_REMOTE_SETTING_TYPE, or all of them if omitted.
   */
  userTasks(optType?: number): Operation<readonly PendingUserChange[]>;
  /** Newest first. Pages start at 1. */
  records(page: number, size: number): Operation<readonly LockRecord[]>;
  /** `newest`: the newest record. Only the operation of D1 locks requires it. */
  newAlarms(newest: LockRecord | undefined): Operation<NewAlarms>;
  lastRecords(signal?: AbortSignal): Operation<LastRecords>;
  rename(name: string): Operation<unknown>;
  /** Removes the lock from the account. Resolves to the lock's serial number. */
  removeFromAccount(): Operation<string>;
}

export const LAST_RECORD_COUNT = 3;

export const cloudOf = (card: CardDeviceInfoModel): LockCloud =>
  (families[card.architectureType] ?? tolvin)(card);

/** Always empty, because only the cloud of General locks reports these tasks. */
const userTasks = async () => ({ data: [] });

/** Operations of the Orsel cloud, which General locks use too. */
function tolvin(card: CardDeviceInfoModel): LockCloud {
  const locks = tolvinLocks();
  const records = (page: number, size: number, signal?: AbortSignal) =>
    locks.getUnlockRecord(card, page, size, card.useKeyType, signal);
  return {
    users: () => locks.getUserList(card, card.useKeyType),
    userTasks,
    records,
    // The cloud stores no alarms of Tolvin locks.
    newAlarms: async () => ({ data: { hasUnseenAlarms: false } }),
    lastRecords: (signal) =>
      mapOutcome(records(1, LAST_RECORD_COUNT, signal), (last) => ({
        records: last,
        hasUnseenAlarms: false,
      })),
    rename: (name) => locks.setLockDisplayName(card, name),
    removeFromAccount: () => locks.deleteLock(card),
  };
}

const families: Readonly<Record<string, ((card: CardDeviceInfoModel) => LockCloud) | undefined>> = {
  General(card) {
    const locks = generalLocks();
    const tolvinCloud = tolvin(card);
    return {
      ...tolvinCloud,
      userTasks: (optType) => locks.getUserRemoteSettingState({ deviceId: card.deviceId, optType }),
      records: (page, size) => locks.getOperateRecord(card, page, size),
      newAlarms: () =>
        mapOutcome(
          locks.hasNewWarningRecord(card, 1, LAST_RECORD_COUNT),
          ({ showMask, warningRecord }) => ({
            hasUnseenAlarms: showMask,
            alarms: warningRecord,
          }),
        ),
      // For locks without `supportDeviceDynamic`, the cloud only keeps who has opened the door.
      lastRecords: (signal) =>
        card.supportDeviceDynamic
          ? mapOutcome(
              locks.getLastRecord(card, signal),
              ({ allRecord, showMark, hasMissingNames }) => ({
                records: allRecord,
                hasUnseenAlarms: showMark,
                hasMissingNames,
              }),
            )
          : tolvinCloud.lastRecords(signal),
      removeFromAccount: () => locks.deleteLock(card),
    };
  },

  D1({ lockSn }) {
    const locks = d1Locks();
    // The cloud of D1 locks counts pages from 0.
    const records = (page: number, size: number, signal?: AbortSignal) =>
      locks.getUnlockRecord(lockSn, page - 1, size, signal);
    const newAlarms = (newest: LockRecord | undefined) =>
      mapOutcome(locks.hasNewWarningRecord(lockSn, 0, 1, newest), ({ showMask }) => ({
        hasUnseenAlarms: showMask,
      }));
    return {
      users: () => mapOutcome(locks.getLockUserList(lockSn), ({ data }) => data ?? []),
      userTasks,
      records,
      newAlarms,
      async lastRecords(signal) {
        const last = await records(1, LAST_RECORD_COUNT, signal);
        // Show the records even if the alarms can't be loaded.
        const alarms = last.data && (await newAlarms(last.data[0])).data;
        return mapOutcome(Promise.resolve(last), (rows) => ({
          records: rows,
          hasUnseenAlarms: alarms?.hasUnseenAlarms ?? false,
        }));
      },
      rename: (name) => locks.setLockDisplayName(lockSn, name),
      removeFromAccount: () => locks.unbindLock(lockSn),
    };
  },
};
