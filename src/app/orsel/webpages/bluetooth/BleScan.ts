/*
 * Runs at most one Bluetooth scan and passes the devices it finds to `onFound`. `isRunning` is
 * shared by `start`, `stop` and the scan callback, and also covers the time in which `start` still
 * waits for the Bluetooth state.
 */
import { Log_W } from '@orsel/foundation/log/Log';
import { ble } from '@platform/ble';
import type { ScannedDevice } from '@platform/ble.types';
import { bluetoothOffError } from './BleRequestError';

export class BleScan {
  isRunning = false;

  constructor(private readonly onFound: (device: ScannedDevice) => void) {}

  async start(allowDuplicates: boolean): Promise<void> {
    if (this.isRunning) {
      return;
    }
    // Set before the first wait, so that a second `start` returns at once instead of starting
    // another scan.
    this.isRunning = true;
    try {
      if ((await ble.state()) !== 'PoweredOn') {
        throw bluetoothOffError('蓝牙未开启');
      }
      // `stop` may have been called during the wait.
      if (this.isRunning) {
        await ble.startScan(allowDuplicates, (failure, device) => this.onResult(failure, device));
      }
    } catch (error) {
      this.isRunning = false;
      throw error;
    }
  }

  async stop(): Promise<void> {
    if (this.isRunning) {
      this.isRunning = false;
      await ble.stopScan();
    }
  }

  private onResult(failure: object | null, device: ScannedDevice | null) {
    if (failure) {
      Log_W('The scan has stopped', failure);
      this.isRunning = false;
    } else if (device) {
      this.onFound(device);
    }
  }
}
