import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields } from '../../lock/fields';
import { type SanitizerCommands, sanitizerSuccess } from './Commands';

/** Index of the byte that switches all automatic disinfections on or off. */
const SWITCH_OFFSET = 11;

/** Power schedule, sleep hours, and automatic disinfection and cleaning. */
export const schedules: SanitizerCommands = {
  [ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME]: ({ timetable }, content) =>
    sanitizerSuccess(timetable.encodePage(content.readUInt8(0), content.readUInt8(1))),
  [ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME]({ timetable }, content) {
    timetable.setTask(content);
    return sanitizerSuccess();
  },

  [ble.CMD_GET_SLEEP_MODE_TIME]: ({ sleep }) => sanitizerSuccess(sleep),
  [ble.CMD_SET_SLEEP_MODE_TIME](sanitizer, content) {
    sanitizer.sleep = Buffer.from(content);
    return sanitizerSuccess();
  },

  [ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME]: ({ disinfectionAndCleaning }) =>
    sanitizerSuccess(disinfectionAndCleaning),
  /** Sets all bytes except the one at `SWITCH_OFFSET`, which has its own command. */
  [ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME](sanitizer, content) {
    sanitizer.disinfectionAndCleaning = concatFields(
      content,
      sanitizer.disinfectionAndCleaning.subarray(SWITCH_OFFSET),
    );
    return sanitizerSuccess();
  },
  [ble.CMD_SET_AUTO_DISINFECT_STATUS](sanitizer, content) {
    sanitizer.disinfectionAndCleaning = concatFields(
      sanitizer.disinfectionAndCleaning.subarray(0, SWITCH_OFFSET),
      content,
    );
    return sanitizerSuccess();
  },
};
