import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { findRelease } from '../../../cloud/firmwareReleases';
import { concatFields, u16 } from '../../lock/fields';
import { BadChunkError } from '../FirmwareReceiver';
import type { Version } from '../firmwarePackage';
import type { Sanitizer } from '../Sanitizer';
import { encodeTextField, type SanitizerCommands, sanitizerSuccess, u32 } from './Commands';

const BATTERY_TOO_LOW = 4101;
const BAD_CHUNK = 4102;
const MIN_BATTERY_PERCENT = 50;

/** The answer must reach the phone before the sanitizer restarts. */
const RESTART_DELAY_MS = 100;
const DOWNLOAD_DURATION_MS = 3000;

const restartSoon = (sanitizer: Sanitizer, isUpgrading: boolean) =>
  sanitizer.world.clock.schedule(RESTART_DELAY_MS, () => sanitizer.restart(isUpgrading));

/**
 * Reads the download URLs in an upgrade command: the accessory's first, then the sanitizer's. Before each
 * URL, there are a flag (1 byte) and the length of the URL (2 bytes). If the flag is 0, the length and the
 * URL are missing.
 */
function readDownloadUrls(content: Buffer) {
  const urls: string[] = [];
  for (let offset = 0; offset < content.length; ) {
    const length = content[offset] ? content.readUInt16LE(offset + 1) : 0;
    const start = offset + (content[offset] ? 3 : 1);
    urls.push(content.toString('latin1', start, start + length));
    offset = start + length;
  }
  return urls;
}

/** The sanitizer downloads new firmware itself, or receives it from a phone in chunks. */
export const firmware: SanitizerCommands = {
  [ble.CMD_SEND_FIRMWARE_UPDATE](sanitizer, content) {
    if (!sanitizer.isOn) {
      return u16(SanitizerReturnCode.POWERED_OFF);
    }
    const { world, accessory } = sanitizer;
    const [accessoryRelease, sanitizerRelease] = readDownloadUrls(content).map((url) =>
      findRelease(world, url),
    );
    world.clock.schedule(DOWNLOAD_DURATION_MS, () => {
      accessory.firmware = accessoryRelease?.version ?? accessory.firmware;
      if (sanitizerRelease) {
        install(sanitizer, sanitizerRelease.version);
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
      // 1 if a transfer was interrupted.
      u32(version && 1),
      u32(version),
      encodeTextField(fileName, 32),
      u32(offset),
    );
  },

  /**
   * Restarts in upgrade mode. An old sanitizer first receives the intermediate package over the current
   * connection.
   */
  [ble.CMD_GET_CHANGE_UPDATA_MODE](sanitizer) {
    if (!sanitizer.isCharging && sanitizer.battery < MIN_BATTERY_PERCENT) {
      return u16(BATTERY_TOO_LOW);
    }
    if (!sanitizer.firmwareReceiver.needsIntermediate) {
      restartSoon(sanitizer, true);
    }
    return sanitizerSuccess();
  },

  [ble.CMD_GET_DEVICE_MODE]: ({ isUpgrading }) => sanitizerSuccess(isUpgrading ? 1 : 0),

  /** Receives one chunk. The answer contains the type and number of the chunk. */
  [ble.CMD_GET_UPDATA_START](sanitizer, content) {
    const { firmwareReceiver } = sanitizer;
    const chunkId = content.subarray(0, 3);
    try {
      const completed = firmwareReceiver.receive(content);
      if (completed === 'intermediate') {
        restartSoon(sanitizer, true);
      } else if (completed) {
        sanitizer.world.clock.schedule(RESTART_DELAY_MS, () => install(sanitizer, completed));
      }
      return sanitizerSuccess(chunkId);
    } catch (error) {
      if (error instanceof BadChunkError) {
        return concatFields(u16(BAD_CHUNK), chunkId);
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
