/*
 * Keeps the list of locks and the selected position for the older home screen, and starts the
 * services around it. On mounting, it registers its listeners, prepares the connection to the
 * locks, shows the cached list if there is one, and then requests the current list. Both lists go
 * through `applyLocks`, which stores them and selects a lock. Later events, pushes and a return to
 * the page request the list again.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { JPushService } from '@orsel/cloud/push/JPushService';
import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { showAppUpgrade } from '@orsel/framework/appversion/appUpgradeCheck';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { BleUnlock } from '@orsel/framework/bleunlock/BleUnlock';
import { BleUnlockStatus } from '@orsel/framework/bleunlock/BleUnlockStatus';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { checkUnreadMessages } from '../store/checkUnreadMessages';
import { openVisitorScreen } from './openVisitorScreen';
import { SelectedLock } from './SelectedLock';

/**
 * Declaration merging adds this event to the shared payload types; `undefined` means that it
 * carries no data.
 */
declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onStartBleUnlock: undefined;
  }
}

const { HOME_PUSH_TYPE_SHOW_WARN_POP, HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS } = notifications;

/** Lists Tolvin and D1 locks, and shows the selected one. */
export class HomePageStore extends BasePageStore {
  readonly name = 'HomePageStore';
  readonly bleUnlock = new BleUnlock(this);
  readonly selectedLock = new SelectedLock(this);
  /**
   * Undefined until a list has arrived, and empty if there are no locks. MobX tracks only the
   * reference, so the array must be replaced, as `applyLocks` does, and not changed in place.
   */
  @observableRef accessor lockInfos: readonly HomeLock[] | undefined;
  @observable accessor hasListFailed = false;
  @observable accessor currentLockPosition = 0;

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_START_BLE_UNLOCK, () => this.onStartBleUnlock());
    // Can be passed without a wrapper because it's bound to the store; the plain methods around it
    // need an arrow function.
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, this.getLockInfos);
    this.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, this.getLockInfos);
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) =>
      this.onReceivePushMessage(push),
    );
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) =>
      openVisitorScreen(this, notice),
    );
    this.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ title, content }) =>
      this.pageView.showWarnPopup({
        headerTitle: title,
        content,
        confirmBtnTxt: inChinese.confirm,
      }),
    );
    // Comes after the listeners, so that events which arrive while `start` is waiting aren't
    // missed.
    this.start();
  }

  private async start() {
    const bleService = PeripheralBleService.getInstance();
    // A failure here is only logged, so the locks are still listed if the connection couldn't be
    // prepared. Without a signed-in user, the ID is 0.
    await bleService
      .initData(Config.getInstance().getUserInfo()?.userId ?? 0)
      .catch((error) => Log_W('The connection to the locks could not be prepared', error));
    const { data: cached } = await tolvinLocks().getCachedLockList();
    // The page may have been closed during the two waits above. Without this check, the services,
    // the requests and the navigation below would start for a page that is gone.
    if (this.isUnmounted) {
      return;
    }
    bleService.init(handleLockMessage);
    JPushService.getInstance().init();
    // An empty cached list is left out, so the screen goes on loading instead of saying that there
    // are no locks before the current list has arrived.
    if (cached && cached.locks.length > 0) {
      // Code after an `await` is no longer part of an action. The wrapper also lets observers see
      // the new list and the new position together.
      runInAction(() => this.applyLocks(cached.locks, cached.currentLockSn));
    }
    // Not awaited, so the steps below don't depend on how long the list takes or whether it fails.
    this.getLockInfos();
    if (Config.getInstance().getNewUser()) {
      this.pageView.navigate('setNewPersonalInfo');
    }
    const app = appWide();
    // An earlier run of the app may have left Bluetooth advertising on. Stopping it isn't urgent.
    this.runAfter(2000, () => {
      // Checked when the timer fires, not when it's set, because the user may have started to
      // unlock within those 2 seconds.
      if (this.bleUnlock.status !== BleUnlockStatus.UNLOCKING) {
        app.stopAdvertising();
      }
    });
    // `true`: the check is automatic, so it skips an update that the user has postponed.
    this.request(app.checkAPPUpgradeV2(true), {
      onSuccess: (check) => showAppUpgrade(this.pageView, check),
    });
    checkUnreadMessages(this);
  }

  /** Reloads `lockInfos`. */
  @actionBound getLockInfos(): Promise<unknown> {
    // On failure, the previous `lockInfos` stays in place. `hasListFailed` is reset only by the
    // next success, so it remains true during a retry.
    return this.request(tolvinLocks().getLockList(), {
      onSuccess: ({ locks: homeLocks, currentLockSn }) => {
        this.hasListFailed = false;
        this.applyLocks(homeLocks, currentLockSn);
      },
      onFailure: () => {
        this.hasListFailed = true;
      },
    });
  }

  override onReturn(): void {
    this.getLockInfos();
  }

  private applyLocks(homeLocks: readonly HomeLock[], currentLockSn: string | null) {
    // Must be set before `showLock` is called, which looks up the lock in this list.
    this.lockInfos = homeLocks;
    const found = homeLocks.findIndex(({ lockSn }) => CommonUtils.equals(lockSn, currentLockSn));
    // `findIndex` returns -1 if no lock matches, and `Math.max(-1, 0)` turns that into 0, the
    // first lock.
    this.showLock(Math.max(found, 0));
    // The notification that started the app can only be handled once the locks are known.
    const config = Config.getInstance();
    const notice = config.getNoticeData();
    if (notice) {
      // Cleared before it's used, so that the next list, such as the current one after the cached
      // one, doesn't open the visitor screen again.
      config.clearNoticeData();
      openVisitorScreen(this, notice);
    }
  }

  @actionBound showLock(position: number): void {
    const lock = this.lockInfos?.[position];
    // Set even if there is no lock at this position: for an empty list, the position becomes 0 and
    // `selectedLock` isn't called.
    this.currentLockPosition = position;
    if (lock) {
      this.selectedLock.show(lock);
    }
  }

  private onStartBleUnlock() {
    const lock = this.lockInfos?.[this.currentLockPosition];
    // Also returns if there is no lock at the position, since `lock?.showType` is then undefined.
    // Below this check, `lock` is known to exist.
    if (lock?.showType !== locks.LOCK_INFO_SHOW_TYPE_NORMAL) {
      return;
    }
    if (lock.D1Lock) {
      this.pageView.showHUDMessage('当前门锁不支持蓝牙开锁');
    } else {
      // A null `connectType` is passed as undefined.
      this.bleUnlock.start(lock.connectType ?? undefined, lock.lockSn);
    }
  }

  private onReceivePushMessage(push: PushEvent) {
    // The popup is shown for each push of this type, but the list is reloaded only if the title
    // equals the translated text for a closed door. If that text no longer matches the title of
    // the push, the reload doesn't happen.
    if (push.type === HOME_PUSH_TYPE_SHOW_WARN_POP) {
      this.pageView.showJPushMessagePopup(push);
      // Closing the door changes the lock's state.
      if (push.headerTitle === strings('cardHomePage.pushMessagePopCloseDoorHeaderTitle')) {
        this.getLockInfos();
      }
    } else if (push.type === HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS) {
      this.getLockInfos();
    }
  }
}
