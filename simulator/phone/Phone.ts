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
/** In milliseconds, for the person whom the phone asks something. */
const ANSWER_DELAY_MS = 500;

const places: Readonly<Record<AppStateStatus, string>> = {
  active: 'The app is in front',
  inactive: 'The phone covers the app for a moment',
  background: 'The app is behind others',
};

/** The phone on which the app runs. */
export class Phone {
  /** What the app learns of it when it starts; a change shows after a restart. */
  facts: SimulatedPhone = android;
  deviceId = randomBytes(16).toString('hex');
  readonly registrationId = randomBytes(8).toString('hex');
  readonly keys: KeyStore;
  readonly files = new PhoneFiles();
  /** By name; the person allows whatever is not named here. */
  readonly refusedPermissions = new Set<string>();
  /** What they have been asked to allow, by name. */
  readonly requestedPermissions = new Set<string>();
  /** Who signed in before the app was installed anew. */
  lastAccount = '';
  /** What the app has switched on and has to switch off again: the screen never sleeps, and the like. */
  readonly inUse = new Set<string>();
  /** The app's own log. */
  log: readonly string[] = [];
  private connected = true;
  private place: AppStateStatus = 'active';
  private readonly apps = new Set<Listener>();
  private readonly cleanings: (() => void)[] = [];
  private readonly sockets = new Set<WebSocket>();

  constructor(private readonly world: World) {
    this.keys = new KeyStore(keyService(world));
    this.onAppStart(() => this.keys.unbind());
  }

  /** What the phone tells an app that starts; some of it only once. */
  handleAppStart(): SimulatedPhone {
    this.inUse.clear();
    for (const clean of this.cleanings) {
      clean();
    }
    const { facts } = this;
    this.facts = { ...facts, launchProperties: {}, wiped: false };
    return facts;
  }

  /** For what an app has open: its next run must not find it. */
  onAppStart(clean: () => void) {
    this.cleanings.push(clean);
  }

  setInUse(what: string, isOn: boolean) {
    if (isOn) {
      this.inUse.add(what);
    } else {
      this.inUse.delete(what);
    }
  }

  /** Whether the app may use something. Nobody has allowed what they were never asked for. */
  hasPermission(name: string): boolean {
    return this.requestedPermissions.has(name) && !this.refusedPermissions.has(name);
  }

  /** The same from an iPhone, which asks the person when an app first wants something. */
  async requestPermission(name: string): Promise<boolean> {
    if (!this.requestedPermissions.has(name)) {
      this.requestedPermissions.add(name);
      this.appState = 'inactive';
      await new Promise<void>((answer) => this.world.clock.schedule(ANSWER_DELAY_MS, answer));
      // They may have gone to another app instead.
      if (this.place === 'inactive') {
        this.appState = 'active';
      }
    }
    return this.hasPermission(name);
  }

  /** Has the app forget what it stored. */
  wipe() {
    this.facts = { ...this.facts, wiped: true };
  }

  /** For a running app. Gives back the function that ends it. */
  connect(app: Listener): () => void {
    this.place = 'active';
    this.apps.add(app);
    return () => this.apps.delete(app);
  }

  /** Raises an event of a native module or of a facility. */
  emit(module: string, event: string, payload?: unknown) {
    for (const app of [...this.apps]) {
      app({ module, event, payload });
    }
  }

  get isAppRunning(): boolean {
    return this.apps.size > 0;
  }

  /** What the app has open over the network: it breaks when that goes. */
  trackSocket(socket: WebSocket) {
    this.sockets.add(socket);
    socket.once('close', () => this.sockets.delete(socket));
  }

  get online(): boolean {
    return this.connected;
  }

  set online(isConnected: boolean) {
    this.connected = isConnected;
    if (!isConnected) {
      for (const socket of this.sockets) {
        socket.terminate();
      }
    }
    this.emit('Connectivity', 'change', { isConnected });
  }

  /** Whether the app is in front. */
  get appState(): AppStateStatus {
    return this.place;
  }

  set appState(state: AppStateStatus) {
    this.place = state;
    this.world.events.add({ kind: 'world', title: places[state] });
    this.emit('AppState', 'change', state);
  }

  receiveSms(sender: string, text: string, code?: string) {
    this.world.events.add({ kind: 'sms', title: sender, text, code });
  }

  /** A message for the app alone, which the phone doesn't show. */
  receiveMessage(message: object) {
    const text = JSON.stringify(message);
    this.world.events.add({ kind: 'push', title: 'Message to the app', text });
    this.emit('JPushMessageModule', 'OnJPushReceiveMessage', text);
  }

  /** A notification; the app hears of it when the person taps it. */
  receiveNotification(title: string, text: string, extras: object) {
    this.world.events.add({ kind: 'push', title, text, notice: JSON.stringify(extras) });
  }

  /** False when the app isn't running: it learns of the notification when it is started next. */
  tapNotification(notice: string): boolean {
    if (this.isAppRunning) {
      this.emit('JPushMessageModule', 'vosk-notification-click', notice);
    } else {
      this.facts = { ...this.facts, launchProperties: { noticeData: notice } };
    }
    return this.isAppRunning;
  }

  writeLog(level: string, line: string) {
    const time = new Date(this.world.clock.now()).toISOString();
    this.log = [...this.log.slice(1 - MAX_LOG_LINES), `${time} ${level} ${line}`];
  }
}
