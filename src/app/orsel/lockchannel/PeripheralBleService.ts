import { WifiManager } from '@orsel/cloud/bridges/WifiManager';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { addAppStateListener } from '@platform/appState';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { startTimeout } from '@platform/startTimeout';
import { callNative } from './link/callNative';
import { LockFrameReader, lockFrame } from './link/lockFrames';
import { PhoneKeyStore } from './link/PhoneKeyStore';
import { TcpLink } from './link/TcpLink';
import { PeripheralBleConstant } from './PeripheralBleConstant';

const { BLE, TCP } = connections.CONNECTION_TYPE;
const { CONNECT_SUCCESS } = connections.TCP_SOCKET_CONNECT_STATUS;

/** The lock answers the last command before the link closes. */
const CLOSING_DELAY = 2000;
/** Milliseconds in which a link over Wi-Fi comes back, if it does. */
const RECONNECT_TIMEOUT_MS = 10_000;

const endAdvertising = () => void PeripheralBleService.getInstance().closeLink();

export type LockMessageHandler = (command: number, payload: Uint8Array) => void;

/**
 * The way to the lock, and the phone's key store. Over Bluetooth the phone advertises itself and the
 * lock connects; over TCP the phone is on the lock's own hotspot. One of the two is in use at a time.
 */
export class PeripheralBleService extends PhoneKeyStore {
  private static instance?: PeripheralBleService;

  private mode: typeof BLE | typeof TCP = BLE;
  private readonly link = new TcpLink();
  private frames = new LockFrameReader();
  private closing?: ReturnType<typeof setTimeout>;
  private onMessage?: LockMessageHandler;
  /** Somebody has asked for a link, and nobody for its end: one that breaks is missed. */
  shouldBeConnected = false;
  private isInBackground = false;

  static getInstance(): PeripheralBleService {
    PeripheralBleService.instance ??= new PeripheralBleService();
    return PeripheralBleService.instance;
  }

  /**
   * Begins to listen to the lock and to the phone's Bluetooth; only the first call counts. Every
   * message of the lock goes to `receive`, which is `receiveLockMessage` for the app.
   */
  init(onMessage: LockMessageHandler) {
    if (this.onMessage) {
      return;
    }
    this.onMessage = onMessage;
    PeripheralBleModule.addListener('onReceiveF8DeviceMessage', ({ cmd, data }) =>
      // The native part may give signed bytes.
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
        for (const { command, payload } of this.frames.read(bytes)) {
          onMessage(command, payload);
        }
      },
    );
    addAppStateListener((state) => {
      this.isInBackground = state === 'background';
      if (this.isInBackground && this.closing) {
        this.closeLink();
      }
    });
  }

  /** Resolves once the message is on its way. The lock's answer comes as a message of its own. */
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
      this.link.send(lockFrame(command, payload));
    } catch (error) {
      Log_W('The message did not go out', error);
      throw new BLEException(BLEException.ERROR_BLE_ERROR, 'sendMessage is error');
    }
    return 0;
  }

  // Bluetooth

  /** One of the advertising modes; resolves to one of the start results. */
  async startAdvertising(mode: number, lockId: string, keyType: number): Promise<number> {
    if (this.closing || this.link.isUsed) {
      await this.closeLink();
    }
    this.mode = BLE;
    this.shouldBeConnected = true;
    // A phone that goes on would open doors with the key of a user who has left.
    onSignOut(endAdvertising);
    return callNative('startAdvertising', [mode, lockId, keyType]);
  }

  /** Ends the connection to the lock too. */
  async stopAdvertising(): Promise<number> {
    return this.mode === BLE ? callNative('stopAdvertising', []) : 0;
  }

  /** Starts the Bluetooth stack of an iPhone, before it advertises. */
  iosSetupBle() {
    return callNative('iosSetupBle', []);
  }

  /** Asks the person to switch Bluetooth on; true when it is on. */
  openAndroidBle() {
    return callNative('openAndroidBle', []);
  }

  // TCP

  /** The outcome comes as EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED. */
  tcpSocketConnect(timeout = 5000) {
    if (this.closing) {
      this.closeLink(false);
    }
    if (!this.link.isOpen) {
      this.frames = new LockFrameReader();
    }
    this.mode = TCP;
    this.shouldBeConnected = true;
    this.link.connect(timeout);
  }

  async tcpSocketDisconnect(leaveAccessPoint = true): Promise<void> {
    if (this.mode === BLE) {
      return;
    }
    this.link.close();
    if (leaveAccessPoint) {
      await new WifiManager()
        .disconnectAP()
        .catch((error) => Log_W("The phone stays on the lock's network", error));
    }
  }

  /** A link that has broken is mostly back in a moment. Ends then, or once there is no hope. */
  async waitForReconnect(): Promise<void> {
    if (this.mode === BLE || !this.shouldBeConnected || this.link.isOpen) {
      return;
    }
    await new Promise<void>((goOn) => {
      const end = () => {
        stopWaiting();
        stopListening();
        goOn();
      };
      const stopWaiting = startTimeout(RECONNECT_TIMEOUT_MS, end);
      const stopListening = AppEventBus.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => status === CONNECT_SUCCESS && end(),
      );
    });
  }

  // Either

  async checkLockConnected(): Promise<boolean> {
    if (this.mode === BLE) {
      return callNative('checkLockConnected', []);
    }
    if (this.link.isOpen) {
      // A phone tells that a link has broken only to who sends something. This one has no answer. Whether locks take it
      // every few seconds, also before they have their password, the maker has to confirm.
      this.link.send(lockFrame(PeripheralBleConstant.BLE_P_CMD_HEART_BEAT_RET, [0]));
    }
    return this.link.isOpen;
  }

  /**
   * Ends the link in a moment, or at once when the next one is asked for before that. So it does in a pocket,
   * where the moment would last until the user comes back.
   */
  closeLinkSoon(delay = CLOSING_DELAY) {
    this.shouldBeConnected = false;
    clearTimeout(this.closing);
    if (this.isInBackground) {
      this.closeLink();
    } else {
      this.closing = setTimeout(() => this.closeLink(), delay);
    }
  }

  /**
   * For whoever needs the internet, which a lock's own network hasn't: a phone that is about to leave it does so at
   * once. Tells whether it was.
   */
  async leaveLockNetwork(): Promise<boolean> {
    const isLeaving = this.closing !== undefined && this.mode === TCP;
    if (isLeaving) {
      await this.closeLink();
    }
    return isLeaving;
  }

  async closeLink(leaveAccessPoint = true): Promise<void> {
    this.shouldBeConnected = false;
    clearTimeout(this.closing);
    this.closing = undefined;
    if (this.mode === TCP) {
      await this.tcpSocketDisconnect(leaveAccessPoint);
    } else {
      await this.stopAdvertising().catch((error) => Log_W('The link did not close', error));
    }
  }
}
