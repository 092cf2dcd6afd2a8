import { Log_W } from '@orsel/foundation/log/Log';
import { ble } from '@platform/ble';
import type { BleCharacteristic, GattService } from '@platform/ble.types';
import { requestError } from './BleRequestError';

export interface CharacteristicIds {
  readonly serviceId: string;
  readonly characteristicId: string;
}

const isSameUuid = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** Connection to one device, from the first attempt to the disconnection. */
export class BleLink {
  isConnected = false;
  private isAbandoned = false;
  private services: readonly GattService[] | undefined;
  private stopMonitor = () => {};

  constructor(readonly deviceId: string) {}

  /** `onEnd` is called when either side disconnects, unless the link was abandoned. */
  async open(onEnd: () => void): Promise<void> {
    await ble.connect(this.deviceId);
    if (this.isAbandoned) {
      // While the phone was still connecting, `abandon` may have had no effect.
      this.abandon();
      throw new Error('The connection is no longer needed');
    }
    const stopWatching = ble.onDisconnected(this.deviceId, () => {
      stopWatching();
      this.isConnected = false;
      this.stopListening();
      if (!this.isAbandoned) {
        onEnd();
      }
    });
    this.isConnected = true;
  }

  async close(): Promise<void> {
    this.stopListening();
    await ble.disconnect(this.deviceId);
  }

  /** Disconnects, or cancels a running connection attempt. Doesn't wait for the result. */
  abandon(): void {
    this.isAbandoned = true;
    this.close().catch((error) => Log_W('A device could not be disconnected', error));
  }

  async discover(): Promise<readonly GattService[]> {
    this.services = await ble.discover(this.deviceId);
    return this.services;
  }

  async characteristicsOf(serviceId: string): Promise<readonly BleCharacteristic[]> {
    return ble.characteristics(this.deviceId, await this.findServiceUuid(serviceId));
  }

  /** Returns the UUID as the phone writes it. Pages may use a different letter case. */
  private async findServiceUuid(serviceId: string): Promise<string> {
    const services = this.services ?? (await this.discover());
    const service = services.find(({ uuid }) => isSameUuid(uuid, serviceId));
    if (!service) {
      throw requestError('服务不存在');
    }
    return service.uuid;
  }

  /** Only one characteristic is monitored at a time, so this replaces the previous one. */
  async listen(ids: CharacteristicIds, onValue: (value: string) => void): Promise<void> {
    const { target } = await this.findCharacteristic(ids);
    this.stopListening();
    this.stopMonitor = ble.monitor(target, (failure, value) => {
      if (failure) {
        Log_W('The notifications of a device have stopped', failure);
      } else if (value !== null) {
        onValue(value);
      }
    });
  }

  stopListening(): void {
    const stopMonitor = this.stopMonitor;
    this.stopMonitor = () => {};
    stopMonitor();
  }

  async write(ids: CharacteristicIds, value: string): Promise<void> {
    const { target, characteristic } = await this.findCharacteristic(ids);
    const { isWritableWithResponse, isWritableWithoutResponse } = characteristic;
    if (!isWritableWithResponse && !isWritableWithoutResponse) {
      throw requestError('特征值不支持写入操作');
    }
    await ble.write(target, value, isWritableWithResponse);
  }

  async findCharacteristic({ serviceId, characteristicId }: CharacteristicIds) {
    const { deviceId } = this;
    const service = await this.findServiceUuid(serviceId);
    const characteristics = await ble.characteristics(deviceId, service);
    const characteristic = characteristics.find(({ uuid }) => isSameUuid(uuid, characteristicId));
    if (!characteristic) {
      throw requestError('特征值不存在');
    }
    return { target: { deviceId, service, characteristic: characteristic.uuid }, characteristic };
  }
}
