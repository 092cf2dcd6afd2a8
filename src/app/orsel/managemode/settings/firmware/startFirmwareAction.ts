import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { FirmwareWork } from '../../routes';

/** Milliseconds in which a lock objects, if it does; not every one answers. */
const OBJECTION = 1500;
/** Milliseconds in which one has begun. Without the phone it would forget what it was asked. */
const SLOWNESS = 10_000;

/**
 * Has the lock change its firmware, which it does by itself: the phone leaves it alone. Without its
 * consent nothing changes here.
 */
export async function startFirmwareWork(store: ManagedLockStore, work: FirmwareWork) {
  const set = managedSettings();
  const sending = work === 'restore' ? set.sendRecoveryLock() : set.sendUpdateLock();
  const objection = managedLock().questions.ask(
    () => sending,
    work === 'restore' ? ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET : ble.BLE_P_CMD_UPDATE_START_RET,
    { patience: OBJECTION },
  );
  const { data: answer } = await store.whileLoading(objection, { isOrder: true });
  const { failure } = await sending;
  if (failure || answer?.retCode) {
    store.pageView.showHUDMessage(failure?.displayMessage || strings('errorMessage.optError'));
    return;
  }
  if (work === 'restore' && !tolvinLocks().isNormalF8Lock()) {
    store.exitManage();
    return;
  }
  managedLock().endManage(SLOWNESS);
  store.pageView.props.navigation?.reset(['mainPage'], ['lockUpgradeRecovery', { work }]);
}
