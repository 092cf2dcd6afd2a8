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

const [, inBase] = sampleSanitizers;
const { DAN_JI, DI_ZUO } = BleConstant.DEVICE_ACCESSORY_TYPE;

declare module '../World' {
  interface World {
    /** Puts a sanitizer into the world, as the cloud lists it: one in its table base if not told. */
    sanitizer(row?: DeviceRow): Sanitizer;
  }
}

export const sanitizer = worldPart('sanitizer', (world) => (row = sanitizerRow(inBase)) => {
  const { attach } = row.extData ?? {};
  const accessory = new Accessory(attach ? DI_ZUO : DAN_JI, {
    deviceId: attach?.deviceId ?? `base-${row.deviceId}`,
    devId: attach?.devId ?? `base-${row.devId}`,
    deviceMqttTopic: attach?.deviceMqttTopic ?? 'sanitizer-base',
  });
  accessory.network = attach ? world.wifi.joined : undefined;
  const made = new Sanitizer(world, row, accessory);
  connectToCloud(made);
  broadcastStatus(made);
  made.notifyChange();
  sanitizerRegistry(world).add(made);
  return made;
});
