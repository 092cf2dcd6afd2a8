import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { strings } from '@orsel/i18n/strings';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { FirmwareWork } from '../../routes';

/** Milliseconds in which a lock objects, if it does; not every one answers. */
const OBJECTION = 1500;

/**
 * Has the lock change its firmware, which it does by itself: the phone leaves it alone. Without its
 * consent nothing changes here.
 */
export async function startFirmwareWork(store: ManagedLockStore, work: FirmwareWork) {
  const set = SetController.getInstance();
  const sending = work === 'restore' ? set.sendRecoveryLock() : set.sendUpdateLock();
  const answer = await store.ask(
    () => sending,
    work === 'restore' ? ble.BLE_P_CMD_FIRMWARE_ROLLBACK_RET : ble.BLE_P_CMD_UPDATE_START_RET,
    undefined,
    { patience: OBJECTION, isOptional: true },
  );
  if (answer?.retCode) {
    store.pageView.showHUDMessage(strings('errorMessage.optError'));
  }
  if (answer?.retCode || (await sending).failure) {
    return;
  }
  if (work === 'restore' && !LocalManagerController.getInstance().isNormalF8Lock()) {
    store.exitManage();
    return;
  }
  BleMessageController.getInstance().endManage();
  store.pageView.props.navigation?.reset(['mainPage'], ['lockUpgradeRecovery', { work }]);
}
