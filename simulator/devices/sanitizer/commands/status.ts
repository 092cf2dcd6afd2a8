import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { joined, u16 } from '../../lock/fields';
import type { Sanitizer } from '../Sanitizer';
import { type Commands, good } from './Commands';

const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const { DI_ZUO, R_M3_Ultra, DAN_JI } = ble.DEVICE_ACCESSORY_TYPE;
const { CONNECTED, NO_CONNECT } = ble.NET_WORK_STATE;

const accessories: Readonly<Record<string, number>> = { [R_M3d]: DI_ZUO, [R_M3Ultra]: R_M3_Ultra };

function status({ mode, battery, power, accessory, clock }: Sanitizer): Buffer {
  const [charging, screen, ions, language, lamp] = [1, 1, 2, 1, 1];
  const [pm25, co2, tvoc, ch2o] = [u16(18), u16(620), u16(210), u16(30)];
  const base = accessories[accessory?.deviceModel ?? ''] ?? DAN_JI;
  const levels = [1, 1, 1];
  const exceeded = [0, 0];
  const [fan, filter, quiet, valid, hint, baseScreen, voice, haze] = [2, 0, 0, 1, 0, 1, 0, 1];
  return joined(
    ...[mode, charging, battery, pm25, screen, ions, clock ? 1 : 0, language, lamp],
    // The ion head is free, and there is no distance sensor.
    ...[0, 0, base, co2, tvoc, ...levels, ...exceeded],
    ...[ch2o, 1, 0, fan, filter, accessory ? CONNECTED : NO_CONNECT, power],
    ...[quiet, valid, hint, baseScreen, voice, haze],
  );
}

const u32 = (value: number) => joined(u16(value % 0x10000), u16(Math.floor(value / 0x10000)));

export const statusCommands: Commands = {
  [ble.CMD_GET_SYSTEM_INFO]: (sanitizer) => good(status(sanitizer)),

  /** The only number that it writes with its first byte first. */
  [ble.CMD_GET_SYSTEM_VERSION]({ firmware: [major, minor, build] }) {
    return good(major, minor, u16(build).reverse());
  },

  [ble.CMD_GET_SYSTEM_RECORD]: ({ runRecord }) => good(...runRecord.map(u32)),

  [ble.CMD_SYNC_TIME_STAMP_TO_DEVICE](sanitizer, content) {
    const [month = 0, day = 0, hour = 0, minute = 0] = content.subarray(2);
    sanitizer.clock = [content.readUInt16LE(0), month, day, hour, minute].join(' ');
    return good();
  },

  [ble.CMD_SET_SYSTEM_WORK_MODE](sanitizer, content) {
    sanitizer.mode = content.readUInt8(0);
    return good();
  },

  /** 1 is off, 2 on. */
  [ble.CMD_SET_SYSTEM_SHUT_DOWN](sanitizer, content) {
    const { POWER_OFF, POWER_ON } = ble.SYSTEM_STATE;
    sanitizer.power = content.readUInt8(0) === 1 ? POWER_OFF : POWER_ON;
    return good();
  },
};
