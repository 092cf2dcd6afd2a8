import type { D1WarningRecord } from '@orsel/cloud/api/responses/d1';
import { locks } from '@orsel/foundation/constants/locks';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import type { HomeDetail } from '@orsel/lockfamilies/tolvin/olderLockDetail';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { observable, observableRef, runInAction } from 'mobx';
import { cardFromLock } from './cardFromLock';

/** Milliseconds in which the user reads when the lock last reported. */
const TIME_TO_READ = 4000;

/** The one lock that the older home shows, with what the clouds tell of it. */
export class ShownLock {
  @observableRef accessor detail: HomeDetail | undefined;
  /** Of its firmware. */
  @observable accessor hasNewVersion = false;
  /** The newest alarm of a D1 lock. */
  @observableRef accessor warningRecord: D1WarningRecord | undefined;
  /** The user has not seen that yet. */
  @observable accessor showWarningRecordMask = false;
  @observable accessor showLockActiveTime = false;

  constructor(private readonly store: BasePageStore) {}

  /** What is known of the lock stays until there is something newer. */
  async show(row: HomeLock): Promise<void> {
    if (this.isShown(row)) {
      this.detail = { ...this.detail, ...row };
    } else {
      this.detail = row;
      this.hasNewVersion = false;
      this.warningRecord = undefined;
      this.showWarningRecordMask = false;
      const { data: kept } = await tolvinLocks().getCachedLockHomeDetail(row);
      if (kept && this.isShown(row) && !this.store.isUnmounted) {
        runInAction(() => {
          this.detail = kept;
        });
      }
    }
    await this.store.request(tolvinLocks().getLockHomeDetail(row), {
      onSuccess: (detail) => {
        // The user may have gone on to another one.
        if (this.isShown(row)) {
          this.take(detail);
        }
      },
    });
  }

  private isShown({ lockSn }: HomeLock) {
    return this.detail?.lockSn === lockSn;
  }

  private take(detail: HomeDetail) {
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
      this.lookForAlarm(detail);
    }
    if (detail.showActiveTime && !this.showLockActiveTime) {
      this.showLockActiveTime = true;
      store.runAfter(TIME_TO_READ, () => {
        this.showLockActiveTime = false;
      });
    }
  }

  private lookForAlarm(detail: HomeDetail) {
    const { lockSn, lastUnlockRecord } = detail;
    const alarms = d1Locks();
    this.store.request(alarms.hasNewWarningRecord(lockSn, 0, 1, lastUnlockRecord), {
      onSuccess: ({ warningRecord, showMask }) => {
        if (this.isShown(detail)) {
          this.warningRecord = warningRecord;
          this.showWarningRecordMask = showMask;
        }
      },
    });
  }
}
