import { Log_W } from '@orsel/foundation/log/Log';
import { ble } from '@platform/ble';
import type { BleCharacteristic, GattService } from '@platform/ble.types';
import { requestError } from './BleRequestError';

export interface CharacteristicIds {
  readonly serviceId: string;
  readonly characteristicId: string;
}

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** A connection with one device, from the attempt to its end. */
export class BleLink {
  isConnected = false;
  /** Called off before it came about, or replaced. */
  private isAbandoned = false;
  private services: readonly GattService[] | undefined;
  private stopMonitor = () => {};

  constructor(readonly deviceId: string) {}

  /** `onEnd`: for whichever side closes it, as long as somebody wants it. */
  async open(onEnd: () => void): Promise<void> {
    await ble.connect(this.deviceId);
    if (this.isAbandoned) {
      this.abandon();
      throw new Error('Nobody waits for this connection any more');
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

  /** Also ends an attempt. Nobody waits for it. */
  abandon(): void {
    this.isAbandoned = true;
    this.close().catch((error) => Log_W('A device was not let go', error));
  }

  async discover(): Promise<readonly GattService[]> {
    this.services = await ble.discover(this.deviceId);
    return this.services;
  }

  async characteristicsOf(serviceId: string): Promise<readonly BleCharacteristic[]> {
    return ble.characteristics(this.deviceId, await this.serviceNamed(serviceId));
  }

  /** As the phone writes it. */
  private async serviceNamed(serviceId: string): Promise<string> {
    const services = this.services ?? (await this.discover());
    const service = services.find(({ uuid }) => isSame(uuid, serviceId));
    if (!service) {
      throw requestError('服务不存在');
    }
    return service.uuid;
  }

  /** Ends what was listened to before: only one characteristic is heard at a time. */
  async listen(name: CharacteristicIds, onValue: (value: string) => void): Promise<void> {
    const { target } = await this.find(name);
    this.stopListening();
    this.stopMonitor = ble.monitor(target, (failure, value) => {
      if (failure) {
        Log_W('A device can no longer be heard', failure);
      } else if (value !== null) {
        onValue(value);
      }
    });
  }

  stopListening(): void {
    const end = this.stopMonitor;
    this.stopMonitor = () => {};
    end();
  }

  async write(name: CharacteristicIds, value: string): Promise<void> {
    const { target, characteristic } = await this.find(name);
    const { isWritableWithResponse, isWritableWithoutResponse } = characteristic;
    if (!isWritableWithResponse && !isWritableWithoutResponse) {
      throw requestError('特征值不支持写入操作');
    }
    await ble.write(target, value, isWritableWithResponse);
  }

  async find({ serviceId, characteristicId }: CharacteristicIds) {
    const { deviceId } = this;
    const service = await this.serviceNamed(serviceId);
    const characteristics = await ble.characteristics(deviceId, service);
    const characteristic = characteristics.find(({ uuid }) => isSame(uuid, characteristicId));
    if (!characteristic) {
      throw requestError('特征值不存在');
    }
    return { target: { deviceId, service, characteristic: characteristic.uuid }, characteristic };
  }
}
