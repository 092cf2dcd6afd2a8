import { Log_W } from '@orsel/foundation/log/Log';
import { ble } from '@platform/ble';
import type { BleCharacteristic, BleService } from '@platform/ble.types';
import { refusal } from './BleRequestError';

export interface CharacteristicName {
  readonly serviceId: string;
  readonly characteristicId: string;
}

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** A connection with one device, from the attempt to its end. */
export class BleLink {
  isUp = false;
  /** Called off before it came about, or replaced. */
  private isUnwanted = false;
  private services: readonly BleService[] | undefined;
  private endNews = () => {};

  constructor(readonly deviceId: string) {}

  /** `onEnd`: for whichever side closes it, as long as somebody wants it. */
  async open(onEnd: () => void): Promise<void> {
    await ble.connect(this.deviceId);
    if (this.isUnwanted) {
      this.abandon();
      throw new Error('Nobody waits for this connection any more');
    }
    const stopWatching = ble.onDisconnected(this.deviceId, () => {
      stopWatching();
      this.isUp = false;
      this.mute();
      if (!this.isUnwanted) {
        onEnd();
      }
    });
    this.isUp = true;
  }

  async close(): Promise<void> {
    this.mute();
    await ble.disconnect(this.deviceId);
  }

  /** Also ends an attempt. Nobody waits for it. */
  abandon(): void {
    this.isUnwanted = true;
    this.close().catch((failure) => Log_W('A device was not let go', failure));
  }

  async discover(): Promise<readonly BleService[]> {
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
      throw refusal('服务不存在');
    }
    return service.uuid;
  }

  /** Ends what was listened to before: only one characteristic is heard at a time. */
  async listen(name: CharacteristicName, hear: (value: string) => void): Promise<void> {
    const { target } = await this.find(name);
    this.mute();
    this.endNews = ble.monitor(target, (failure, value) => {
      if (failure) {
        Log_W('A device can no longer be heard', failure);
      } else if (value !== null) {
        hear(value);
      }
    });
  }

  mute(): void {
    const end = this.endNews;
    this.endNews = () => {};
    end();
  }

  async write(name: CharacteristicName, value: string): Promise<void> {
    const { target, characteristic } = await this.find(name);
    const { isWritableWithResponse, isWritableWithoutResponse } = characteristic;
    if (!isWritableWithResponse && !isWritableWithoutResponse) {
      throw refusal('特征值不支持写入操作');
    }
    await ble.write(target, value, isWritableWithResponse);
  }

  async find({ serviceId, characteristicId }: CharacteristicName) {
    const { deviceId } = this;
    const service = await this.serviceNamed(serviceId);
    const characteristics = await ble.characteristics(deviceId, service);
    const characteristic = characteristics.find(({ uuid }) => isSame(uuid, characteristicId));
    if (!characteristic) {
      throw refusal('特征值不存在');
    }
    return { target: { deviceId, service, characteristic: characteristic.uuid }, characteristic };
  }
}
