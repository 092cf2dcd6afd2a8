import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { findRelease } from '../../../cloud/firmwareReleases';
import { concatFields, u16 } from '../../lock/fields';
import { BadChunkError } from '../FirmwareReceiver';
import type { Version } from '../firmwarePackage';
import type { Sanitizer } from '../Sanitizer';
import { encodeTextField, type SanitizerCommands, sanitizerSuccess, u32 } from './Commands';

const NOT_ENOUGH_POWER = 4101;
const BAD_PIECE = 4102;
/** Per cent that it needs without its adapter. */
const ENOUGH_POWER = 50;

/** Milliseconds in which the answer gets away before the sanitizer restarts. */
const TO_ANSWER = 100;
/** How long a new firmware from the cloud takes. */
const TO_FETCH = 3000;

const restartSoon = (sanitizer: Sanitizer, isUpgrading: boolean) =>
  sanitizer.world.clock.schedule(TO_ANSWER, () => sanitizer.restart(isUpgrading));

/** The addresses in an order to fetch firmware: the accessory's part first, then the sanitizer's own. */
function addressesIn(content: Buffer) {
  const parts: string[] = [];
  for (let at = 0; at < content.length; ) {
    const length = content[at] ? content.readUInt16LE(at + 1) : 0;
    const start = at + (content[at] ? 3 : 1);
    parts.push(content.toString('latin1', start, start + length));
    at = start + length;
  }
  return parts;
}

/** New firmware comes through the cloud in one go, or from a phone in pieces. */
export const firmware: SanitizerCommands = {
  [ble.CMD_SEND_FIRMWARE_UPDATE](sanitizer, content) {
    if (!sanitizer.isOn) {
      return u16(SanitizerReturnCode.POWERED_OFF);
    }
    const { world, accessory } = sanitizer;
    const [forAccessory, forItself] = addressesIn(content).map((address) =>
      findRelease(world, address),
    );
    world.clock.schedule(TO_FETCH, () => {
      accessory.firmware = forAccessory?.version ?? accessory.firmware;
      if (forItself) {
        install(sanitizer, forItself.version);
      }
    });
    return sanitizerSuccess();
  },

  [ble.CMD_GET_UPGRADE_RECORD]({ firmwareReceiver }) {
    if (firmwareReceiver.needsIntermediate) {
      return u16(SanitizerReturnCode.NEEDS_INTERMEDIATE_PACKAGE);
    }
    const { version, fileName, offset } = firmwareReceiver.resumePoint ?? {
      version: 0,
      fileName: '',
      offset: 0,
    };
    return sanitizerSuccess(
      u32(version && 1),
      u32(version),
      encodeTextField(fileName, 32),
      u32(offset),
    );
  },

  /** The intermediate package comes first, over the same link. */
  [ble.CMD_GET_CHANGE_UPDATA_MODE](sanitizer) {
    if (!sanitizer.isCharging && sanitizer.battery < ENOUGH_POWER) {
      return u16(NOT_ENOUGH_POWER);
    }
    if (!sanitizer.firmwareReceiver.needsIntermediate) {
      restartSoon(sanitizer, true);
    }
    return sanitizerSuccess();
  },

  [ble.CMD_GET_DEVICE_MODE]: ({ isUpgrading }) => sanitizerSuccess(isUpgrading ? 1 : 0),

  /** The answer names the piece. */
  [ble.CMD_GET_UPDATA_START](sanitizer, content) {
    const { firmwareReceiver } = sanitizer;
    const piece = content.subarray(0, 3);
    try {
      const complete = firmwareReceiver.receive(content);
      if (complete === 'intermediate') {
        restartSoon(sanitizer, true);
      } else if (complete) {
        sanitizer.world.clock.schedule(TO_ANSWER, () => install(sanitizer, complete));
      }
      return sanitizerSuccess(piece);
    } catch (error) {
      if (error instanceof BadChunkError) {
        return concatFields(u16(BAD_PIECE), piece);
      }
      throw error;
    }
  },
};

function install(sanitizer: Sanitizer, version: Version) {
  sanitizer.firmware = version;
  sanitizer.restart(false);
  const title = `The sanitizer now has firmware ${version.join('.')}`;
  sanitizer.world.events.add({ kind: 'world', title });
}
