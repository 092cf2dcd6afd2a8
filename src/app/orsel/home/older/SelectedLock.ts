import type { D1WarningRecord } from '@orsel/cloud/api/responses/d1';
import { locks } from '@orsel/foundation/constants/locks';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { observable, observableRef, runInAction } from 'mobx';
import { cardFromLock } from './cardFromLock';

const ACTIVITY_BANNER_MS = 4000;

/** The lock selected on the older home tab, with its data from the clouds. */
export class SelectedLock {
  @observableRef accessor detail: HomeDetail | undefined;
  /** True if there is a firmware update for the lock. */
  @observable accessor hasNewVersion = false;
  /** The latest alarm of a D1 lock. */
  @observableRef accessor warningRecord: D1WarningRecord | undefined;
  /** True until the user has seen `warningRecord`. */
  @observable accessor showWarningRecordMask = false;
  /** True while a banner shows when the lock last contacted the cloud. */
  @observable accessor showLockActiveTime = false;

  constructor(private readonly store: BasePageStore) {}

  async show(lock: HomeLock): Promise<void> {
    if (this.isShown(lock)) {
      // Keeps the details that the refreshed list doesn't contain.
      this.detail = { ...this.detail, ...lock };
    } else {
      this.detail = lock;
      this.hasNewVersion = false;
      this.warningRecord = undefined;
      this.showWarningRecordMask = false;
      const { data: cached } = await tolvinLocks().getCachedLockHomeDetail(lock);
      if (cached && this.isShown(lock) && !this.store.isUnmounted) {
        runInAction(() => {
          this.detail = cached;
        });
      }
    }
    // This method of `tolvinLocks` also supports D1 locks.
    await this.store.request(tolvinLocks().getLockHomeDetail(lock), {
      onSuccess: (detail) => {
        // The user may have selected another lock.
        if (this.isShown(lock)) {
          this.applyDetail(detail);
        }
      },
    });
  }

  private isShown({ lockSn }: HomeLock) {
    return this.detail?.lockSn === lockSn;
  }

  private applyDetail(detail: HomeDetail) {
    this.detail = detail;
    if (detail.showType !== locks.LOCK_INFO_SHOW_TYPE_NORMAL) {
      return;
    }
    const { store } = this;
    store.request(tolvinLocks().checkLockVersion(cardFromLock(detail)), {
      onSuccess: (version) => {
        if (this.isShown(detail)) {
          this.hasNewVersion = !!version?.newVersion;
        }
      },
    });
    if (detail.D1Lock) {
      this.fetchAlarm(detail);
    }
    // `showActiveTime`: the details come from the cloud, not from the phone's cache.
    if (detail.showActiveTime && !this.showLockActiveTime) {
      this.showLockActiveTime = true;
      store.runAfter(ACTIVITY_BANNER_MS, () => {
        this.showLockActiveTime = false;
      });
    }
  }

  private fetchAlarm(detail: HomeDetail) {
    const { lockSn, lastUnlockRecord } = detail;
    const controller = d1Locks();
    // Despite its name, `hasNewWarningRecord` returns the alarm. Page 0 with one row: only the latest one.
    this.store.request(controller.hasNewWarningRecord(lockSn, 0, 1, lastUnlockRecord), {
      onSuccess: ({ warningRecord, showMask }) => {
        if (this.isShown(detail)) {
          this.warningRecord = warningRecord;
          this.showWarningRecordMask = showMask;
        }
      },
    });
  }
}
