import { WifiManager } from '@orsel/cloud/bridges/WifiManager';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { addAppStateListener } from '@platform/appState';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { startTimeout } from '@platform/startTimeout';
import { callNative } from './link/callNative';
import { encodeLockFrame, LockFrameReader } from './link/lockFrames';
import { PhoneKeyStore } from './link/PhoneKeyStore';
import { TcpLink } from './link/TcpLink';
import { PeripheralBleConstant } from './PeripheralBleConstant';

const { BLE, TCP } = connections.CONNECTION_TYPE;
const { CONNECT_SUCCESS } = connections.TCP_SOCKET_CONNECT_STATUS;

/** Time for the lock to answer the last command before the phone disconnects. */
const CLOSE_DELAY_MS = 2000;
const RECONNECT_TIMEOUT_MS = 10_000;

const closeLinkOnSignOut = () => void PeripheralBleService.getInstance().closeLink();

export type LockMessageHandler = (command: number, payload: Uint8Array) => void;

/**
 * Connection to the lock, and the phone's key store. Over Bluetooth the phone advertises and the lock
 * connects. Over TCP the phone joins the lock's hotspot.
 */
export class PeripheralBleService extends PhoneKeyStore {
  private static instance?: PeripheralBleService;

  private mode: typeof BLE | typeof TCP = BLE;
  private readonly link = new TcpLink();
  private frameReader = new LockFrameReader();
  private closeTimer?: ReturnType<typeof setTimeout>;
  private onMessage?: LockMessageHandler;
  /**
   * True from the request to connect until the request to disconnect, even if the connection is lost in
   * between.
   */
  shouldBeConnected = false;
  private isInBackground = false;

  static getInstance(): PeripheralBleService {
    PeripheralBleService.instance ??= new PeripheralBleService();
    return PeripheralBleService.instance;
  }

  /** Starts listening to the lock and to the phone's Bluetooth state. */
  init(onMessage: LockMessageHandler) {
    if (this.onMessage) {
      return;
    }
    this.onMessage = onMessage;
    PeripheralBleModule.addListener('onReceiveF8DeviceMessage', ({ cmd, data }) =>
      // The native module may send signed bytes.
      onMessage(cmd, Uint8Array.from(data ?? [])),
    );
    PeripheralBleModule.addListener('onBleChangeState', (state) => {
      if (this.mode === BLE) {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, state);
      }
    });
    AppEventBus.addListener(
      EventType.EVENT_TYPE_ON_TCP_SOCKET_RECEIVE_MESSAGE,
      (bytes: Uint8Array) => {
        for (const { command, payload } of this.frameReader.read(bytes)) {
          onMessage(command, payload);
        }
      },
    );
    addAppStateListener((state) => {
      this.isInBackground = state === 'background';
      if (this.isInBackground && this.closeTimer) {
        this.closeLink();
      }
    });
  }

  /** Resolves when the message is sent. The lock's answer arrives as a separate message. */
  async sendMessage(command: number, payload: ArrayLike<number> = []): Promise<number> {
    Log('to the lock, command -> ', command, 'bytes -> ', payload.length);
    if (this.mode === BLE) {
      return callNative(
        'sendMessage',
        [command, Array.from(payload)],
        () => BLEException.ERROR_BLE_ERROR,
      );
    }
    try {
      this.link.send(encodeLockFrame(command, payload));
    } catch (error) {
      Log_W('The message could not be sent', error);
      throw new BLEException(BLEException.ERROR_BLE_ERROR, 'sendMessage is error');
    }
    return 0;
  }

  // Bluetooth

  /** `mode`: one of BLE_ADVERTISING_BOND_MODE_…. Resolves to a result such as BLUETOOTH_NOT_OPEN. */
  async startAdvertising(mode: number, lockId: string, keyType: number): Promise<number> {
    if (this.closeTimer || this.link.isOpenOrOpening) {
      await this.closeLink();
    }
    this.mode = BLE;
    this.shouldBeConnected = true;
    // Stops advertising at sign-out. Otherwise, the phone could still unlock doors with the key of the
    // signed-out user.
    onNextSignOut(closeLinkOnSignOut);
    return callNative('startAdvertising', [mode, lockId, keyType]);
  }

  /** Also disconnects from the lock. */
  async stopAdvertising(): Promise<number> {
    return this.mode === BLE ? callNative('stopAdvertising', []) : 0;
  }

  /** Starts the Bluetooth stack on iOS. Required before advertising. */
  iosSetupBle() {
    return callNative('iosSetupBle', []);
  }

  /** Prompts the user to turn on Bluetooth. Resolves to true if it is on. */
  openAndroidBle() {
    return callNative('openAndroidBle', []);
  }

  // TCP

  /** Reports the result as EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED. */
  tcpSocketConnect(timeout = 5000) {
    if (this.closeTimer) {
      // Stays in the lock's hotspot for the new connection.
      this.closeLink(false);
    }
    if (!this.link.isOpen) {
      this.frameReader = new LockFrameReader();
    }
    this.mode = TCP;
    this.shouldBeConnected = true;
    this.link.connect(timeout);
  }

  /** Unlike `closeLink`, keeps `shouldBeConnected`, so the app may connect again. */
  async tcpSocketDisconnect(leaveHotspot = true): Promise<void> {
    if (this.mode === BLE) {
      return;
    }
    this.link.close();
    if (leaveHotspot) {
      await new WifiManager()
        .disconnectAP()
        .catch((error) => Log_W("The phone could not leave the lock's hotspot", error));
    }
  }

  /** Resolves when the TCP connection is back, or after 10 seconds. */
  async waitForReconnect(): Promise<void> {
    if (this.mode === BLE || !this.shouldBeConnected || this.link.isOpen) {
      return;
    }
    await new Promise<void>((resolve) => {
      const finish = () => {
        cancelTimeout();
        removeListener();
        resolve();
      };
      const cancelTimeout = startTimeout(RECONNECT_TIMEOUT_MS, finish);
      const removeListener = AppEventBus.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => status === CONNECT_SUCCESS && finish(),
      );
    });
  }

  // Bluetooth and TCP

  async checkLockConnected(): Promise<boolean> {
    if (this.mode === BLE) {
      return callNative('checkLockConnected', []);
    }
    if (this.link.isOpen) {
      // A broken TCP connection is only noticed on sending, so this sends a heartbeat, which needs no answer.
      // The manufacturer hasn't confirmed that locks accept heartbeats before the user has entered the
      // management password.
      this.link.send(encodeLockFrame(PeripheralBleConstant.BLE_P_CMD_HEART_BEAT_RET, [0]));
    }
    return this.link.isOpen;
  }

  /**
   * Disconnects after `delay` milliseconds, or earlier if a new connection is requested. In the background,
   * where timers pause, disconnects at once.
   */
  closeLinkSoon(delay = CLOSE_DELAY_MS) {
    this.shouldBeConnected = false;
    clearTimeout(this.closeTimer);
    if (this.isInBackground) {
      this.closeLink();
    } else {
      this.closeTimer = setTimeout(() => this.closeLink(), delay);
    }
  }

  /**
   * Completes a pending `closeLinkSoon` at once, so that the phone leaves the lock's hotspot, which has no
   * internet access. Returns false if there was nothing to leave.
   */
  async leaveLockNetwork(): Promise<boolean> {
    const isLeaving = this.closeTimer !== undefined && this.mode === TCP;
    if (isLeaving) {
      await this.closeLink();
    }
    return isLeaving;
  }

  async closeLink(leaveHotspot = true): Promise<void> {
    this.shouldBeConnected = false;
    clearTimeout(this.closeTimer);
    this.closeTimer = undefined;
    if (this.mode === TCP) {
      await this.tcpSocketDisconnect(leaveHotspot);
    } else {
      await this.stopAdvertising().catch((error) =>
        Log_W('The connection could not be closed', error),
      );
    }
  }
}
