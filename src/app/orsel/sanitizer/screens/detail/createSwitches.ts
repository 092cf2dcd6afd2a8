import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedSanitizerStore } from '@orsel/framework/manage/ManagedSanitizerStore';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { SystemInfo } from '../../logic/records/SystemInfo';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { AnswerCode } from '../../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';

/** For each field of the status: the code of the answer, and the function that sends the command. */
const commands = {
  mode: [ble.CMD_SET_SYSTEM_WORK_MODE_ACK, (mode) => sanitizers().setMode(mode)],
  screenState: [ble.CMD_SET_SYSTEM_SCREEN_STATE_ACK, (isOn) => sanitizers().setScreenState(isOn)],
  /** The command expects 1 for off and 2 for on. */
  l5TableScreenState: [
    ble.CMD_SET_L5_TABLE_SCREEN_STATE_ACK,
    (isOn) => sanitizers().setL5TableScreenState(isOn + 1),
  ],
  workIndictingLampStatus: [
    ble.CMD_SET_SYSTEM_WORK_INDICATING_LAMP_STATE_ACK,
    (isOn) => sanitizers().setWorkIndicatingLampState(isOn),
  ],
  doNotDisturbState: [
    ble.CMD_SET_NO_DISTURB_MODE_ACK,
    (isOn) => sanitizers().setDoNotDisturbEnabled(isOn),
  ],
} satisfies { [Field in keyof SystemInfo]?: [AnswerCode, (value: number) => Operation<unknown>] };

interface SwitchStore extends ManagedSanitizerStore {
  readonly deviceStatus: SystemInfo | undefined;
  applyStatusChanges(changes: Partial<SystemInfo>): void;
}

/** The settings that tiles can change, by the field of the status. */
export const createSwitches = (store: SwitchStore) => ({
  mode: createSwitch(store, 'mode'),
  screenState: createSwitch(store, 'screenState'),
  l5TableScreenState: createSwitch(store, 'l5TableScreenState'),
  workIndictingLampStatus: createSwitch(store, 'workIndictingLampStatus'),
  doNotDisturbState: createSwitch(store, 'doNotDisturbState'),
});

function createSwitch(store: SwitchStore, field: keyof typeof commands) {
  const [code, send] = commands[field];
  return new Setting<number>(store, {
    confirmed: {
      get: () => store.deviceStatus?.[field],
      set: (value) => store.applyStatusChanges({ [field]: value }),
    },
    async change(value) {
      const options = { hasOwnIndicator: true, isIdempotent: true };
      const answer = await store.sendCommand(() => send(value), code, options);
      if (answer && answer.retCode !== SanitizerReturnCode.SUCCESS) {
        store.pageView.showHUDMessage(errorText(answer.retCode));
      }
      return answer?.retCode === SanitizerReturnCode.SUCCESS;
    },
  });
}

const errorText = (retCode: number) =>
  retCode === SanitizerReturnCode.SCREEN_IS_OFF
    ? strings('sanitizerDeviceDetailPage.deviceIsScreening')
    : strings('errorMessage.optError');
