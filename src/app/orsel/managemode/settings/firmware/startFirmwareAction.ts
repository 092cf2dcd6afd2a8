import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { FirmwareAction } from '../../routes';

/** Locks only answer reliably if they refuse. No answer within this time counts as accepted. */
const REFUSAL_TIMEOUT_MS = 1500;
/** A slow lock may need this long to start. If the phone disconnects earlier, the lock drops the command. */
const DISCONNECT_DELAY_MS = 10_000;

/** Starts a firmware change, which the lock completes without the phone. */
export async function startFirmwareAction(store: ManagedLockStore, action: FirmwareAction) {
  const settings = managedSettings();
  const request = action === 'restore' ? settings.sendRecoveryLock() : settings.sendUpdateLock();
  const refusal = managedLock().requests.sendAndWait(
    () => request,
    action === 'restore' ? ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET : ble.BLE_P_CMD_UPDATE_START_RET,
    { timeoutMs: REFUSAL_TIMEOUT_MS },
  );
  const { data: answer } = await store.showLoadingWhile(refusal, { isUncancellable: true });
  // A missing answer is no failure, but the command must have been sent.
  const { failure } = await request;
  if (failure || answer?.retCode) {
    store.pageView.showHUDMessage(failure?.displayMessage || strings('errorMessage.optError'));
    return;
  }
  // After a restore, only F8 and F8C locks have a countdown. Known limitation: `exitManage` disconnects after
  // 2 s, so a slow lock may drop the command.
  if (action === 'restore' && !tolvinLocks().isNormalF8Lock()) {
    store.exitManage();
    return;
  }
  managedLock().endManage(DISCONNECT_DELAY_MS);
  store.pageView.props.navigation?.reset(['mainPage'], ['lockUpgradeRecovery', { action }]);
}
