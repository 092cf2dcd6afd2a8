import { BLEException } from '@orsel/foundation/errors/BLEException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BleModule, type SanitizerScan } from '@platform/native/BleModule';

/**
 * Bluetooth functions for sanitizers. A promise resolves when the phone accepts the call; results arrive as
 * events. Except in `stopScan`, failures are thrown as `BLEException` with the native error code.
 */
export class BleManager {
  readonly addListener = BleModule.addListener;

  /** iOS only. Initializes Bluetooth, which the native module requires before each `getBleStatus`. */
  async iOSInitBle(): Promise<void> {
    await callBleModule('iOSInitBle', () => BleModule.initBle());
    Log('iOSInitBle is done');
  }

  /** Returns one of the `BLUETOOTH_…` constants of `BleConstant`. */
  async getBleStatus(): Promise<number> {
    const status = await callBleModule('getBleStatus', () => BleModule.getBleStatus());
    Log('getBleStatus -> ', status);
    return status;
  }

  /** Asks the user to turn on Bluetooth. Resolves to true if it is on afterwards. */
  openAndroidBle(): Promise<boolean> {
    return callBleModule('openAndroidBle', () => BleModule.openBle());
  }

  scanDevices(...scan: SanitizerScan): Promise<void> {
    return callBleModule('scanDevices', () => BleModule.scanDevices(...scan));
  }

  stopScan(): Promise<void> {
    return BleModule.stopSearch();
  }

  /** `connectType`: one of the `CONNECT_DEVICE_TYPE_…` constants of `BleConstant`. */
  connectDevice(mac: string, connectType: number): Promise<void> {
    return callBleModule('connectDevice', () => BleModule.connectDevice(mac, connectType));
  }

  /** Disconnects from the sanitizer. */
  async disConnected(mac: string): Promise<void> {
    await callBleModule('disConnected', () =>
      isiOS() ? BleModule.disConnected() : BleModule.disConnected(mac),
    );
    Log('disConnected is done');
  }

  sendData(frame: number[]): Promise<void> {
    return callBleModule('sendData', () => BleModule.sendData(frame));
  }
}

async function callBleModule<Result>(
  operation: string,
  call: () => Promise<Result>,
): Promise<Result> {
  try {
    return await call();
  } catch (error) {
    // Drops the native error message. It may contain the sent frame, and with it a key or a password.
    const code = nativeErrorCode(error);
    Log_W(`BleModule ${operation} is error, code -> `, code);
    throw new BLEException(code ?? BLEException.ERROR_BLE_ERROR, `${operation} is err`);
  }
}
