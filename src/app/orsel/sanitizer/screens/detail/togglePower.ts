import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { when } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

const { NO_CONNECT, SHUTTING_DOWN, POWER_OFF } = ble.DEVICE_STATE;
const OFF_STATES: readonly number[] = [NO_CONNECT, SHUTTING_DOWN, POWER_OFF];
const SWITCH_OFF = 1;
const SWITCH_ON = 2;

export async function togglePower(store: SanitizerDetailPageStore): Promise<void> {
  const { connection, pageView, deviceInfo } = store;
  const isOff = connection.state === POWER_OFF;
  if (!isOff && !(await confirm(pageView, confirmOptions()))) {
    return;
  }
  const powerAction = isOff ? SWITCH_ON : SWITCH_OFF;
  const answerCode = ble.CMD_SET_SYSTEM_SHUT_DOWN_ACK;
  const resultText = isOff
    ? strings('sanitizerDeviceDetailPage.connectStatusBooting')
    : strings('sanitizerDeviceDetailPage.connectStatusShuttingDown');
  // An earlier command may already be turning the sanitizer off. The sanitizer then disconnects without
  // answering this one.
  const cancelWhen = new Promise<void>((resolve) => {
    if (!isOff) {
      store.untilUnmount(when(() => OFF_STATES.includes(connection.state), resolve));
    }
  });
  const answer = await store.sendCommand(() => sanitizers().shutDown(powerAction), answerCode, {
    cancelWhen,
    // For example "Bedroom: Booting".
    messageIfUserLeft: (lateAnswer) =>
      lateAnswer &&
      strings('done.about', {
        name: deviceInfo.name,
        end: lateAnswer.retCode === 0 ? resultText : strings('errorMessage.optError'),
      }),
  });
  if (answer && answer.retCode !== 0) {
    pageView.showHUDMessage(strings('errorMessage.optError'));
  }
}

function confirmOptions() {
  const canTurnOnRemotely = sanitizers().getManagementMode() !== ble.MANAGEMENT_MODE.BLE_MODE;
  return {
    headerTitle: strings('sanitizerDeviceDetailPage.closeDialogHeaderTitle'),
    content: canTurnOnRemotely
      ? strings('sanitizerDeviceDetailPage.remountCloseDialogContent')
      : strings('sanitizerDeviceDetailPage.closeDialogContent'),
    canBtnTxt: strings('sanitizerDeviceDetailPage.closeDialogCancelBtn'),
    confirmBtnTxt: strings('sanitizerDeviceDetailPage.closeDialogConfirmBtn'),
  };
}
