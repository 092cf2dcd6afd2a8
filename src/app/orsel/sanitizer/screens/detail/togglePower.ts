import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { when } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

const { NO_CONNECT, SHUTTING_DOWN, POWER_OFF } = ble.DEVICE_STATE;
const gone: readonly number[] = [NO_CONNECT, SHUTTING_DOWN, POWER_OFF];
const SWITCH_OFF = 1;
const SWITCH_ON = 2;

/** What is off goes on at once; before it goes off the user is asked. */
export async function togglePower(store: SanitizerDetailPageStore): Promise<void> {
  const { connection, pageView, deviceInfo } = store;
  const isOff = connection.state === POWER_OFF;
  if (!isOff && !(await confirm(pageView, question()))) {
    return;
  }
  const order = isOff ? SWITCH_ON : SWITCH_OFF;
  const code = ble.CMD_SET_SYSTEM_SHUT_DOWN_ACK;
  const state = isOff
    ? strings('sanitizerDeviceDetailPage.connectStatusBooting')
    : strings('sanitizerDeviceDetailPage.connectStatusShuttingDown');
  // An earlier order may do it, which ends the link to the sanitizer: the screen shows it.
  const cancelWhen = new Promise<void>((resolve) => {
    if (!isOff) {
      store.untilUnmount(when(() => gone.includes(connection.state), resolve));
    }
  });
  const answer = await store.sendCommand(() => sanitizers().shutDown(order), code, {
    cancelWhen,
    messageIfUserLeft: (late) =>
      late &&
      strings('done.about', {
        name: deviceInfo.name,
        end: late.retCode === 0 ? state : strings('errorMessage.optError'),
      }),
  });
  if (answer && answer.retCode !== 0) {
    pageView.showHUDMessage(strings('errorMessage.optError'));
  }
}

function question() {
  // Through its accessory it can be switched on again.
  const hasWayBack = sanitizers().getManagementMode() !== ble.MANAGEMENT_MODE.BLE_MODE;
  return {
    headerTitle: strings('sanitizerDeviceDetailPage.closeDialogHeaderTitle'),
    content: hasWayBack
      ? strings('sanitizerDeviceDetailPage.remountCloseDialogContent')
      : strings('sanitizerDeviceDetailPage.closeDialogContent'),
    canBtnTxt: strings('sanitizerDeviceDetailPage.closeDialogCancelBtn'),
    confirmBtnTxt: strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'),
  };
}
