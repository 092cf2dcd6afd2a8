import { randomBytes } from 'node:crypto';
import type { AppStateStatus } from '@platform/appState.types';
import type { PhoneEvent, SimulatedPhone } from '@platform/simulated/protocol';
import type { WebSocket } from 'ws';
import { keyService } from '../keys/KeyService';
import { KeyStore } from '../keys/KeyStore';
import type { World } from '../world/World';
import { PhoneFiles } from './PhoneFiles';
import { android } from './phoneModels';

type Listener = (event: PhoneEvent) => void;

const MAX_LOG_LINES = 2000;
/** How long the user takes to answer a permission request. */
const ANSWER_DELAY_MS = 500;

const appStateTitles: Readonly<Record<AppStateStatus, string>> = {
  active: 'The app is in the foreground',
  inactive: 'The app is inactive',
  background: 'The app is in the background',
};

export class Phone {
  /** Model, system and launch properties. The app reads them when it starts, so changes need a restart. */
  properties: SimulatedPhone = android;
  deviceId = randomBytes(16).toString('hex');
  /** The phone's ID at the push service. */
  readonly registrationId = randomBytes(8).toString('hex');
  readonly keys: KeyStore;
  readonly files = new PhoneFiles();
  readonly refusedPermissions = new Set<string>();
  readonly requestedPermissions = new Set<string>();
  /** Phone number of the last sign-in. */
  lastAccount = '';
  /** Features that the app has switched on and must switch off again, such as keeping the screen on. */
  readonly inUse = new Set<string>();
  log: readonly string[] = [];
  private isOnline = true;
  private currentAppState: AppStateStatus = 'active';
  private readonly appListeners = new Set<Listener>();
  private readonly appStartListeners: (() => void)[] = [];
  private readonly sockets = new Set<WebSocket>();

  constructor(private readonly world: World) {
    this.keys = new KeyStore(keyService(world));
    this.onAppStart(() => this.keys.unbindUser());
  }

  /** Returns the data for an app that starts. Launch properties and `wiped` are only sent once. */
  handleAppStart(): SimulatedPhone {
    this.inUse.clear();
    for (const listener of this.appStartListeners) {
      listener();
    }
    const { properties } = this;
    this.properties = { ...properties, launchProperties: {}, wiped: false };
    return properties;
  }

  /** Calls `listener` at every start of the app, to reset the state of the previous run. */
  onAppStart(listener: () => void) {
    this.appStartListeners.push(listener);
  }

  setInUse(feature: string, isOn: boolean) {
    if (isOn) {
      this.inUse.add(feature);
    } else {
      this.inUse.delete(feature);
    }
  }

  hasPermission(name: string): boolean {
    return this.requestedPermissions.has(name) && !this.refusedPermissions.has(name);
  }

  /** As on an iPhone, only the first request shows a prompt. */
  async requestPermission(name: string): Promise<boolean> {
    if (!this.requestedPermissions.has(name)) {
      this.requestedPermissions.add(name);
      this.appState = 'inactive';
      await new Promise<void>((resolve) => this.world.clock.schedule(ANSWER_DELAY_MS, resolve));
      // The user may have switched to another app.
      if (this.currentAppState === 'inactive') {
        this.appState = 'active';
      }
    }
    return this.hasPermission(name);
  }

  /** Makes the app delete its stored data at the next start. */
  wipe() {
    this.properties = { ...this.properties, wiped: true };
  }

  /** Registers a running app for events. Returns a function that removes it. */
  connect(listener: Listener): () => void {
    this.currentAppState = 'active';
    this.appListeners.add(listener);
    return () => this.appListeners.delete(listener);
  }

  /** Sends an event of a native module or a facility to the app. */
  emit(module: string, event: string, payload?: unknown) {
    for (const listener of [...this.appListeners]) {
      listener({ module, event, payload });
    }
  }

  get isAppRunning(): boolean {
    return this.appListeners.size > 0;
  }

  /** Registers a connection of the app, which breaks when the phone goes offline. */
  trackSocket(socket: WebSocket) {
    this.sockets.add(socket);
    socket.once('close', () => this.sockets.delete(socket));
  }

  get online(): boolean {
    return this.isOnline;
  }

  set online(isConnected: boolean) {
    this.isOnline = isConnected;
    if (!isConnected) {
      for (const socket of this.sockets) {
        socket.terminate();
      }
    }
    this.emit('Connectivity', 'change', { isConnected });
  }

  get appState(): AppStateStatus {
    return this.currentAppState;
  }

  set appState(state: AppStateStatus) {
    this.currentAppState = state;
    this.world.events.add({ kind: 'world', title: appStateTitles[state] });
    this.emit('AppState', 'change', state);
  }

  receiveSms(sender: string, text: string, code?: string) {
    this.world.events.add({ kind: 'sms', title: sender, text, code });
  }

  /** Passes a push message to the app. The phone doesn't show a notification. */
  receiveMessage(message: object) {
    const text = JSON.stringify(message);
    this.world.events.add({ kind: 'push', title: 'Silent push message', text });
    this.emit('JPushMessageModule', 'OnJPushReceiveMessage', text);
  }

  /** Shows a notification. `extras` are sent to the app when the user taps it. */
  receiveNotification(title: string, text: string, extras: object) {
    this.world.events.add({ kind: 'push', title, text, notice: JSON.stringify(extras) });
  }

  /** Returns true if the app is running. Otherwise, its next start delivers the notification. */
  tapNotification(notice: string): boolean {
    if (this.isAppRunning) {
      this.emit('JPushMessageModule', 'vosk-notification-click', notice);
    } else {
      this.properties = { ...this.properties, launchProperties: { noticeData: notice } };
    }
    return this.isAppRunning;
  }

  writeLog(level: string, line: string) {
    const time = new Date(this.world.clock.now()).toISOString();
    this.log = [...this.log.slice(1 - MAX_LOG_LINES), `${time} ${level} ${line}`];
  }
}
