import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { FirmwareAction } from '../../routes';

/** Milliseconds in which a lock objects, if it does; not every one answers. */
const REFUSAL_TIMEOUT_MS = 1500;
/** Milliseconds in which one has begun. Without the phone it would forget what it was asked. */
const DISCONNECT_DELAY_MS = 10_000;

/**
 * Has the lock change its firmware, which it does by itself: the phone leaves it alone. Without its
 * consent nothing changes here.
 */
export async function startFirmwareAction(store: ManagedLockStore, action: FirmwareAction) {
  const set = managedSettings();
  const sending = action === 'restore' ? set.sendRecoveryLock() : set.sendUpdateLock();
  const objection = managedLock().requests.sendAndWait(
    () => sending,
    action === 'restore' ? ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET : ble.BLE_P_CMD_UPDATE_START_RET,
    { timeoutMs: REFUSAL_TIMEOUT_MS },
  );
  const { data: answer } = await store.showLoadingWhile(objection, { isUncancellable: true });
  const { failure } = await sending;
  if (failure || answer?.retCode) {
    store.pageView.showHUDMessage(failure?.displayMessage || strings('errorMessage.optError'));
    return;
  }
  if (action === 'restore' && !tolvinLocks().isNormalF8Lock()) {
    store.exitManage();
    return;
  }
  managedLock().endManage(DISCONNECT_DELAY_MS);
  store.pageView.props.navigation?.reset(['mainPage'], ['lockUpgradeRecovery', { action }]);
}
