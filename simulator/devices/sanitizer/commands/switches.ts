import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { u16 } from '../../lock/fields';
import type { Sanitizer } from '../Sanitizer';
import { type SanitizerCommands, sanitizerSuccess } from './Commands';

const setSwitch =
  (name: keyof Sanitizer['switches']) =>
  ({ switches }: Sanitizer, content: Buffer) => {
    switches[name] = content.readUInt8(0);
    return sanitizerSuccess();
  };

/** Operating mode, switches and language. */
export const switches: SanitizerCommands = {
  [ble.CMD_SET_SYSTEM_WORK_MODE](sanitizer, content) {
    sanitizer.mode = content.readUInt8(0);
    sanitizer.notifyChange();
    return sanitizerSuccess();
  },

  [ble.CMD_SET_SYSTEM_SCREEN_STATE]: setSwitch('screen'),
  [ble.CMD_SET_SYSTEM_WORK_INDICATING_LAMP_STATE]: setSwitch('lamp'),
  [ble.CMD_SET_NO_DISTURB_MODE]: setSwitch('quiet'),
  [ble.CMD_SET_VOICE_ASSISTANT_STATUS]: setSwitch('voice'),
  /** Whether the sanitizer starts by itself when it gets power again. */
  [ble.CMD_SET_POWER_UP_AUTO_TURN_ON]: setSwitch('autoPowerOn'),
  [ble.CMD_GET_POWER_UP_AUTO_TURN_ON]: ({ switches: { autoPowerOn } }) =>
    sanitizerSuccess(autoPowerOn),

  /** The screen of the table base: 1 is off, 2 is on. */
  [ble.CMD_SET_L5_TABLE_SCREEN_STATE](sanitizer, content) {
    if (!sanitizer.switches.screen) {
      return u16(SanitizerReturnCode.SCREEN_IS_OFF);
    }
    sanitizer.switches.baseScreen = content.readUInt8(0) === 2 ? 1 : 0;
    return sanitizerSuccess();
  },

  [ble.CMD_SET_DEVICE_LANGUAGE](sanitizer, content) {
    sanitizer.language = content.readUInt8(0);
    return sanitizerSuccess();
  },
  [ble.CMD_GET_DEVICE_LANGUAGE]: ({ language }) => sanitizerSuccess(language),
};
