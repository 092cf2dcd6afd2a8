import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { Accessory } from '../../devices/sanitizer/Accessory';
import { connectToCloud } from '../../devices/sanitizer/cloudConnection';
import { broadcastStatus } from '../../devices/sanitizer/commands/status';
import { Sanitizer } from '../../devices/sanitizer/Sanitizer';
import { sanitizerRegistry } from '../../devices/sanitizer/SanitizerRegistry';
import { sanitizerRow } from '../../sample/devices';
import { sampleSanitizers } from '../../sample/sanitizers';
import { worldPart } from '../WorldPart';

const [, sampleWithBase] = sampleSanitizers;
/** DAN_JI stands for no accessory, DI_ZUO for the table base. */
const { DAN_JI, DI_ZUO } = BleConstant.DEVICE_ACCESSORY_TYPE;

declare module '../World' {
  interface World {
    /**
     * Adds a sanitizer. `row`: its entry in the cloud's device list. The default sanitizer stands on a table
     * base.
     */
    sanitizer(row?: DeviceRow): Sanitizer;
  }
}

export const sanitizer = worldPart('sanitizer', (world) => (row = sanitizerRow(sampleWithBase)) => {
  const { attach } = row.extData ?? {};
  const accessory = new Accessory(attach ? DI_ZUO : DAN_JI, {
    // A sanitizer without an accessory can be put on a base later. The base then has these IDs.
    deviceId: attach?.deviceId ?? `base-${row.deviceId}`,
    devId: attach?.devId ?? `base-${row.devId}`,
    deviceMqttTopic: attach?.deviceMqttTopic ?? 'sanitizer-base',
  });
  accessory.network = attach ? world.wifi.joined : undefined;
  const sanitizer = new Sanitizer(world, row, accessory);
  connectToCloud(sanitizer);
  broadcastStatus(sanitizer);
  // If the sanitizer is on, it now starts to clean the air.
  sanitizer.notifyChange();
  sanitizerRegistry(world).add(sanitizer);
  return sanitizer;
});
