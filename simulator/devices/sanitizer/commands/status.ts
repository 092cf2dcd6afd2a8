import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { concatFields, u16 } from '../../lock/fields';
import type { Version } from '../firmwarePackage';
import { encodeFrame } from '../frames';
import type { Sanitizer } from '../Sanitizer';
import { type SanitizerCommands, sanitizerSuccess, u32 } from './Commands';

const { IONIC_POWER_OFF, IONIC_POWER_NORMAL, IONIC_POWER_STRONG, DEVICE_L5_WORK_MODE_QIANGLI } =
  ble;
const { NO_CHARGING, STANDARD_ADAPTER_CHARGING } = ble.CHARGE_STATUS;

const REMAINING_FILTER_PERCENT = 85;

function ionPowerOf({ isOn, mode }: Sanitizer): number {
  // The mode JIANCE only measures the air.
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
    mode,
    charging,
    battery,
    u16(pm25),
    switches.screen,
    ionPowerOf(sanitizer),
    timetable.hasClock ? 1 : 0,
    sanitizer.language,
    switches.lamp,
    0, // The ion outlet isn't blocked.
    0, // The distance sensor is off.
    accessory.kind,
    u16(co2),
    u16(tvoc),
    levels.pm25,
    levels.co2,
    levels.tvoc,
    levels.co2 > 2 ? 1 : 0,
    levels.tvoc > 2 ? 1 : 0,
    u16(ch2o),
    levels.ch2o,
    levels.ch2o > 2 ? 1 : 0,
    2, // Fan level
    REMAINING_FILTER_PERCENT,
    accessory.networkState,
    power,
    switches.quiet,
    1, // The readings are valid.
    0, // There is no filter message.
    switches.baseScreen,
    switches.voice,
    1, // Haze mode is supported.
  );
}

const statusAnswer = (sanitizer: Sanitizer) => sanitizerSuccess(encodeStatus(sanitizer));

const AIR_CHECK_INTERVAL_MS = 5000;

/**
 * Sends the sanitizer's status to all connected phones whenever the power, the battery, the accessory or the
 * PM2.5 value changes.
 */
export function broadcastStatus(sanitizer: Sanitizer) {
  const { accessory, air, world } = sanitizer;
  const currentState = () => [
    ...[sanitizer.power, sanitizer.isCharging, sanitizer.battery],
    ...[accessory.kind, accessory.networkState, air.readings.pm25],
  ];
  let lastState = String(currentState());
  const sendIfChanged = () => {
    if (sanitizer.isUpgrading || String(currentState()) === lastState) {
      return;
    }
    lastState = String(currentState());
    for (const link of sanitizer.authenticatedLinks) {
      link.send(encodeFrame(ble.CMD_GET_SYSTEM_INFO_ACK, statusAnswer(sanitizer)));
    }
  };
  sanitizer.onChange(sendIfChanged);
  const pollAir = () => {
    sendIfChanged();
    world.clock.schedule(AIR_CHECK_INTERVAL_MS, pollAir);
  };
  pollAir();
}

/** Unlike all other numbers, the build number is big-endian. */
const versionField = ([major, minor, build]: Version) =>
  concatFields(major, minor, u16(build).reverse());

/** These commands work even while the sanitizer is off. */
export const status: SanitizerCommands = {
  [ble.CMD_GET_SYSTEM_INFO]: statusAnswer,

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

  /** 1 is off, 2 is on. */
  [ble.CMD_SET_SYSTEM_SHUT_DOWN](sanitizer, content) {
    sanitizer.switchPower(content.readUInt8(0) === 2);
    return sanitizerSuccess();
  },
};
