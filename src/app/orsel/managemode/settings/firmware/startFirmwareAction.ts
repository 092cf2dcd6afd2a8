import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { FirmwareAction } from '../../routes';

/** Locks always report a refusal, but not always a start. So no answer within this time counts as a start. */
const REFUSAL_TIMEOUT_MS = 1500;
/**
 * A slow lock may need this long to start the firmware change. If the phone disconnects earlier, the lock
 * drops the command.
 */
const DISCONNECT_DELAY_MS = 10_000;

/** Starts a firmware change, which the lock completes without the phone. */
export async function startFirmwareAction(store: ManagedLockStore, action: FirmwareAction) {
  const settings = managedSettings();
  const command = action === 'restore' ? settings.sendRecoveryLock() : settings.sendUpdateLock();
  const pendingAnswer = managedLock().requests.sendAndWait(
    () => command,
    action === 'restore' ? ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET : ble.BLE_P_CMD_UPDATE_START_RET,
    { timeoutMs: REFUSAL_TIMEOUT_MS },
  );
  const { data: answer } = await store.showLoadingWhile(pendingAnswer, { isUncancellable: true });
  // A missing answer is no failure, but the command must have been sent.
  const { failure } = await command;
  if (failure || answer?.retCode) {
    store.pageView.showHUDMessage(failure?.displayMessage || strings('errorMessage.optError'));
    return;
  }
  // The countdown screen opens after each update, but after a restore only for F8 and F8C locks. Known
  // limitation: `exitManage` disconnects after 2 s, so a slow lock may drop the command.
  if (action === 'restore' && !tolvinLocks().isNormalF8Lock()) {
    store.exitManage();
    return;
  }
  // Unlike `exitManage`, sends no command, and disconnects later.
  managedLock().endManage(DISCONNECT_DELAY_MS);
  store.pageView.props.navigation?.reset(['mainPage'], ['lockUpgradeRecovery', { action }]);
}
