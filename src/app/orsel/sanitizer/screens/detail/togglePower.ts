/*
 * Turns the sanitizer on or off from the page. Turning off needs the user's consent first. The
 * command then goes through the store, which waits for the matching answer, and a nonzero return
 * code leads to an error message. If the user has left the page, a message with the sanitizer's
 * name reports the result instead.
 */
import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { when } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerDetailPageStore } from './SanitizerDetailPageStore';

const { NO_CONNECT, SHUTTING_DOWN, POWER_OFF } = ble.DEVICE_STATE;
/** Over Bluetooth, a sanitizer disconnects when it turns off. */
const STATES_AFTER_TURNING_OFF: readonly number[] = [SHUTTING_DOWN, POWER_OFF, NO_CONNECT];
const SWITCH_OFF = 1;
const SWITCH_ON = 2;

export async function togglePower(store: SanitizerDetailPageStore): Promise<void> {
  const { connection, pageView, deviceInfo } = store;
  // Decided once, before the dialog opens. The connection state can change while the user
  // hesitates, but the action, the result text and the cancel condition must all match the
  // question that was asked. Any state other than `POWER_OFF` means turning off.
  const shouldTurnOn = connection.state === POWER_OFF;
  if (!shouldTurnOn && !(await confirm(pageView, confirmOptions()))) {
    return;
  }
  const powerAction = shouldTurnOn ? SWITCH_ON : SWITCH_OFF;
  const answerCode = ble.CMD_SET_SYSTEM_SHUT_DOWN_ACK;
  const resultText = shouldTurnOn
    ? strings('sanitizerDeviceDetailPage.connectStatusBooting')
    : strings('sanitizerDeviceDetailPage.connectStatusShuttingDown');
  // If an earlier command is already turning the sanitizer off, it doesn't answer this one.
  const cancelWhen = shouldTurnOn
    ? undefined
    : new Promise<void>((resolve) => {
        const hasTurnedOff = () => STATES_AFTER_TURNING_OFF.includes(connection.state);
        // `when` checks the condition right away, so the wait also ends if the sanitizer turned
        // off while the dialog was open. Its disposer goes to the store's cleanup so that the
        // observation doesn't outlive the page.
        store.addCleanup(when(hasTurnedOff, resolve));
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
  // A missing answer shows nothing here, and neither does return code 0.
  if (answer && answer.retCode !== 0) {
    pageView.showHUDMessage(strings('errorMessage.optError'));
  }
}

function confirmOptions() {
  // Read anew for each dialog, since the text depends on the current management mode: only
  // `BLE_MODE` gets `closeDialogContent`.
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
