import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields, u16 } from '../../lock/fields';
import type { Version } from '../firmwarePackage';
import { encodeFrame } from '../frames';
import type { Sanitizer } from '../Sanitizer';
import { type SanitizerCommands, sanitizerSuccess, u32 } from './Commands';

const { IONIC_POWER_OFF, IONIC_POWER_NORMAL, IONIC_POWER_STRONG, DEVICE_L5_WORK_MODE_QIANGLI } =
  ble;
const { NO_CHARGING, STANDARD_ADAPTER_CHARGING } = ble.CHARGE_STATUS;

/** Of the filter, in per cent. */
const FILTER = 85;

function ionsOf({ isOn, mode }: Sanitizer): number {
  if (!isOn || mode === ble.DEVICE_WORK_MODE_JIANCE) {
    return IONIC_POWER_OFF;
  }
  return mode === DEVICE_L5_WORK_MODE_QIANGLI ? IONIC_POWER_STRONG : IONIC_POWER_NORMAL;
}

function encodeStatus(sanitizer: Sanitizer): Buffer {
  const { mode, battery, isCharging, power, accessory, switches, timetable } = sanitizer;
  const { pm25, co2, tvoc, ch2o, levels } = sanitizer.air.readings;
  const charging = isCharging ? STANDARD_ADAPTER_CHARGING : NO_CHARGING;
  return concatFields(
    ...[mode, charging, battery, u16(pm25), switches.screen, ionsOf(sanitizer)],
    ...[timetable.hasClock ? 1 : 0, sanitizer.language, switches.lamp],
    // The ion head is free, and there is no distance sensor.
    ...[0, 0, accessory.kind, u16(co2), u16(tvoc), levels.pm25, levels.co2, levels.tvoc],
    ...[levels.co2 > 2 ? 1 : 0, levels.tvoc > 2 ? 1 : 0],
    ...[u16(ch2o), levels.ch2o, levels.ch2o > 2 ? 1 : 0, 2, FILTER, accessory.networkState, power],
    // The readings are valid, the filter needs no word, and there is a mode against haze.
    ...[switches.quiet, 1, 0, switches.baseScreen, switches.voice, 1],
  );
}

const answer = (sanitizer: Sanitizer) => sanitizerSuccess(encodeStatus(sanitizer));

/** Milliseconds between two looks at the air. */
const AIR_CHECK_INTERVAL_MS = 5000;

/** Tells all phones how the sanitizer is doing whenever that or the air has changed. */
export function broadcastStatus(sanitizer: Sanitizer) {
  const { accessory, air, world } = sanitizer;
  const state = () => [
    ...[sanitizer.power, sanitizer.isCharging, sanitizer.battery],
    ...[accessory.kind, accessory.networkState, air.readings.pm25],
  ];
  let told = String(state());
  const follow = () => {
    if (sanitizer.isUpgrading || String(state()) === told) {
      return;
    }
    told = String(state());
    for (const phone of sanitizer.authenticatedLinks) {
      phone.send(encodeFrame(ble.CMD_GET_SYSTEM_INFO_ACK, answer(sanitizer)));
    }
  };
  sanitizer.onChange(follow);
  const watchAir = () => {
    follow();
    world.clock.schedule(AIR_CHECK_INTERVAL_MS, watchAir);
  };
  watchAir();
}

/** The only number that it writes with its first byte first. */
const versionField = ([major, minor, build]: Version) =>
  concatFields(major, minor, u16(build).reverse());

/** What it tells and does even while it is off. */
export const status: SanitizerCommands = {
  [ble.CMD_GET_SYSTEM_INFO]: answer,

  [ble.CMD_GET_SYSTEM_VERSION]({ firmware, accessory }) {
    return sanitizerSuccess(
      versionField(firmware),
      accessory.hasWifi ? versionField(accessory.firmware) : Buffer.alloc(0),
    );
  },

  [ble.CMD_GET_SYSTEM_RECORD]: ({ runRecord }) => sanitizerSuccess(...runRecord.map(u32)),

  [ble.CMD_SYNC_TIME_STAMP_TO_DEVICE](sanitizer, content) {
    const [month = 0, day = 0, hour, minute, second] = content.subarray(2);
    const year = content.readUInt16LE(0);
    sanitizer.timetable.setClock(Date.UTC(year, month - 1, day, hour, minute, second));
    return sanitizerSuccess();
  },

  /** 1 is off, 2 on. */
  [ble.CMD_SET_SYSTEM_SHUT_DOWN](sanitizer, content) {
    sanitizer.switchPower(content.readUInt8(0) === 2);
    return sanitizerSuccess();
  },
};
