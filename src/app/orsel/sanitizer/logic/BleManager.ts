import { BLEException } from '@orsel/foundation/errors/BLEException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BleModule, type SanitizerScan } from '@platform/native/BleModule';

/**
 * The phone's Bluetooth towards sanitizers. Each operation ends when the phone has taken it on; what
 * comes of it arrives as an event. A refusal is a BLEException with the native code.
 */
export class BleManager {
  readonly addListener = BleModule.addListener;

  /** iOS: before every `getBleStatus`. */
  async iOSInitBle(): Promise<void> {
    await callBleModule('iOSInitBle', () => BleModule.initBle());
    Log('iOSInitBle is done');
  }

  /** A `BLUETOOTH_…` state of BleConstant. */
  async getBleStatus(): Promise<number> {
    const status = await callBleModule('getBleStatus', () => BleModule.getBleStatus());
    Log('getBleStatus -> ', status);
    return status;
  }

  /** True when Bluetooth is on afterwards. */
  openAndroidBle(): Promise<boolean> {
    return callBleModule('openAndroidBle', () => BleModule.openBle());
  }

  scanDevices(...scan: SanitizerScan): Promise<void> {
    return callBleModule('scanDevices', () => BleModule.scanDevices(...scan));
  }

  stopScan(): Promise<void> {
    return BleModule.stopSearch();
  }

  connectDevice(mac: string, connectType: number): Promise<void> {
    return callBleModule('connectDevice', () => BleModule.connectDevice(mac, connectType));
  }

  async disConnected(mac: string): Promise<void> {
    await callBleModule('disConnected', () =>
      isiOS() ? BleModule.disConnected() : BleModule.disConnected(mac),
    );
    Log('disConnected is done');
  }

  /** One whole frame. */
  sendData(frame: number[]): Promise<void> {
    return callBleModule('sendData', () => BleModule.sendData(frame));
  }
}

async function callBleModule<Answer>(
  operation: string,
  ask: () => Promise<Answer>,
): Promise<Answer> {
  try {
    return await ask();
  } catch (error) {
    // Not the native part's own words, which may quote a frame.
    const code = nativeErrorCode(error);
    Log_W(`BleModule ${operation} is error, code -> `, code);
    throw new BLEException(code ?? BLEException.ERROR_BLE_ERROR, `${operation} is err`);
  }
}
