import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { joined } from '../../lock/fields';
import { type Commands, good } from './Commands';

const SWITCH_AT = 11;

/** What the sanitizer does by itself, day by day. */
export const routine: Commands = {
  [ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME]: ({ timetable }, content) =>
    good(timetable.page(content.readUInt8(0), content.readUInt8(1))),
  [ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME]({ timetable }, content) {
    timetable.set(content);
    return good();
  },

  [ble.CMD_GET_SLEEP_MODE_TIME]: ({ sleep }) => good(sleep),
  [ble.CMD_SET_SLEEP_MODE_TIME](sanitizer, content) {
    sanitizer.sleep = Buffer.from(content);
    return good();
  },

  [ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME]: ({ cleaning }) => good(cleaning),
  /** All but the switch at the end, which has a command of its own. */
  [ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME](sanitizer, content) {
    sanitizer.cleaning = joined(content, sanitizer.cleaning.subarray(SWITCH_AT));
    return good();
  },
  [ble.CMD_SET_AUTO_DISINFECT_STATUS](sanitizer, content) {
    sanitizer.cleaning = joined(sanitizer.cleaning.subarray(0, SWITCH_AT), content);
    return good();
  },
};
