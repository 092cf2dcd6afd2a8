import { BLEException } from '@orsel/foundation/errors/BLEException';
import { nativeCode } from '@orsel/foundation/errors/nativeErrorCode';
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
    await asked('iOSInitBle', () => BleModule.initBle());
    Log('iOSInitBle is done');
  }

  /** A `BLUETOOTH_…` state of BleConstant. */
  async getBleStatus(): Promise<number> {
    const status = await asked('getBleStatus', () => BleModule.getBleStatus());
    Log('getBleStatus -> ', status);
    return status;
  }

  /** True when Bluetooth is on afterwards. */
  openAndroidBle(): Promise<boolean> {
    return asked('openAndroidBle', () => BleModule.openBle());
  }

  scanDevices(...scan: SanitizerScan): Promise<void> {
    return asked('scanDevices', () => BleModule.scanDevices(...scan));
  }

  stopScan(): Promise<void> {
    return BleModule.stopSearch();
  }

  connectDevice(mac: string, connectType: number): Promise<void> {
    return asked('connectDevice', () => BleModule.connectDevice(mac, connectType));
  }

  async disConnected(mac: string): Promise<void> {
    await asked('disConnected', () =>
      isiOS() ? BleModule.disConnected() : BleModule.disConnected(mac),
    );
    Log('disConnected is done');
  }

  /** One whole frame. */
  sendData(frame: number[]): Promise<void> {
    return asked('sendData', () => BleModule.sendData(frame));
  }
}

async function asked<Answer>(operation: string, ask: () => Promise<Answer>): Promise<Answer> {
  try {
    return await ask();
  } catch (refusal) {
    // Not the native part's own words, which may quote a frame.
    const code = nativeCode(refusal);
    Log_W(`BleModule ${operation} is error, code -> `, code);
    throw new BLEException(code ?? BLEException.ERROR_BLE_ERROR, `${operation} is err`);
  }
}
