import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields } from '../../lock/fields';
import { type SanitizerCommands, sanitizerSuccess } from './Commands';

const SWITCH_AT = 11;

/** What the sanitizer does by itself, day by day. */
export const schedules: SanitizerCommands = {
  [ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME]: ({ timetable }, content) =>
    sanitizerSuccess(timetable.encodePage(content.readUInt8(0), content.readUInt8(1))),
  [ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME]({ timetable }, content) {
    timetable.set(content);
    return sanitizerSuccess();
  },

  [ble.CMD_GET_SLEEP_MODE_TIME]: ({ sleep }) => sanitizerSuccess(sleep),
  [ble.CMD_SET_SLEEP_MODE_TIME](sanitizer, content) {
    sanitizer.sleep = Buffer.from(content);
    return sanitizerSuccess();
  },

  [ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME]: ({ cleaning }) => sanitizerSuccess(cleaning),
  /** All but the switch at the end, which has a command of its own. */
  [ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME](sanitizer, content) {
    sanitizer.cleaning = concatFields(content, sanitizer.cleaning.subarray(SWITCH_AT));
    return sanitizerSuccess();
  },
  [ble.CMD_SET_AUTO_DISINFECT_STATUS](sanitizer, content) {
    sanitizer.cleaning = concatFields(sanitizer.cleaning.subarray(0, SWITCH_AT), content);
    return sanitizerSuccess();
  },
};
