import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { Log_D, Log_W } from '@orsel/foundation/log/Log';
import { RootStore } from '@orsel/foundation/RootStore';
import { addAppStateListener } from '@platform/appState';
import { addBackKeyListener } from '@platform/backKey';
import { addConnectivityListener, fetchConnectivity } from '@platform/connectivity';
import { actionBound, observable, runInAction } from 'mobx';
import type { BaseComponent } from './BaseComponent';
import { overlayStack } from './overlay/overlayStack';
import { PendingTasks } from './PendingTasks';

interface MountOptions {
  /**
   * False for screens that can open before the user accepts the terms. Until then, the app isn't allowed to
   * observe the network.
   */
  requireNetInfo: boolean;
}

/**
 * The last known network state. New screens start with it, so that an offline banner doesn't appear late and
 * move the content.
 */
let wasConnected = true;
let disconnectedAt = 0;
/**
 * Responses can still arrive within this time after the phone went offline. They don't prove that the phone
 * is online again.
 */
const IN_FLIGHT_MS = 10_000;

/**
 * The lifecycle of a store: event listeners, timers, connectivity and app state. Everything stops when the
 * screen unmounts. Event and timer callbacks run as MobX actions, so they may change observable fields.
 */
export abstract class StoreCore<View extends BaseComponent = BaseComponent> {
  /** The class name as a string, because release builds shorten class names. */
  abstract readonly name: string;

  /** True while the phone is online. */
  @observable accessor isNetwork = true;
  @observable accessor appStateActive = true;
  appCurrentState = 'active';
  @observable accessor isFocused = true;
  readonly pendingTasks = new PendingTasks();

  isUnmounted = false;
  private view: View | undefined;
  private readonly cleanups = new Set<() => void>();

  get isVisible(): boolean {
    return this.isFocused && this.appStateActive;
  }

  /**
   * True if the user has left the screen or cancelled the wait. Check this after an `await`, before opening
   * anything.
   */
  get hasUserLeft(): boolean {
    // `hasScreenAbove` changes immediately, `isFocused` only after the other screen has rendered.
    const isElsewhere = this.isUnmounted || !this.isFocused || this.view?.hasScreenAbove === true;
    return isElsewhere || this.pendingTasks.isInCancelledTask;
  }

  /** The screen, for navigation and popups. */
  get pageView(): View {
    if (!this.view) {
      throw new Error(`${this.name} has no screen yet`);
    }
    return this.view;
  }

  setPageView(pageView: View): void {
    this.view = pageView;
  }

  componentWillMount({ requireNetInfo }: MountOptions = { requireNetInfo: true }): void {
    this.registerInRootStore();
    if (requireNetInfo) {
      this.netInfoAddEvent();
    }
    // Emitted with `true` after each HTTP response, because a response usually proves that the phone is
    // online.
    this.addListener(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, (isConnected) => {
      if (Date.now() - disconnectedAt > IN_FLIGHT_MS) {
        this.setNetwork(isConnected);
      }
    });
    this.addCleanup(
      addAppStateListener((state) => {
        Log_D(`${this.name} app state -> `, state);
        runInAction(() => {
          this.appCurrentState = state;
          this.appStateActive = state === 'active';
          this.onAppStateChanged();
        });
      }),
    );
  }

  componentDidMount(): void {}

  componentWillUnmount(): void {
    this.isUnmounted = true;
    for (const cleanup of this.cleanups) {
      cleanup();
    }
  }

  // Hooks for subclasses.
  onConnectivityChange(_isConnected: boolean): void {}
  onAppStateChanged(): void {}
  /** Called when the screen is visible again after another one has covered it. */
  onReturn(): void {}

  /** Starts observing the network. Call this only if the store was mounted with `requireNetInfo: false`. */
  netInfoAddEvent(): void {
    this.setNetwork(wasConnected);
    let hasChanged = false;
    fetchConnectivity().then(
      // A change may arrive first. It is newer than this answer.
      ({ isConnected }) => hasChanged || this.setNetwork(isConnected),
      (failure) => Log_W('The network state could not be read', failure),
    );
    this.addCleanup(
      addConnectivityListener(({ isConnected }) =>
        runInAction(() => {
          hasChanged = true;
          disconnectedAt = isConnected ? 0 : Date.now();
          this.setNetwork(isConnected);
          this.onConnectivityChange(isConnected);
        }),
      ),
    );
  }

  @actionBound private setNetwork(isConnected: boolean) {
    wasConnected = isConnected;
    this.isNetwork = isConnected;
  }

  addListener<Name extends EventName>(
    event: Name,
    handler: (payload: EventPayloads[Name]) => void,
  ): () => void {
    return this.addCleanup(
      AppEventBus.addListener(event, (payload) => runInAction(() => handler(payload))),
    );
  }

  /**
   * `handler` runs when the Android back key is pressed, unless the screen is covered or a popup handles the
   * key. If `handler` returns false, the screen closes.
   */
  addBackKeyListener(handler: () => boolean): void {
    this.addCleanup(
      addBackKeyListener(() => this.isFocused && (overlayStack.handleBackKey() || handler())),
    );
  }

  /** Like `setTimeout`, but stops on unmount. Returns a function that cancels the timer. */
  runAfter(milliseconds: number, work: () => void): () => void {
    const timer = setTimeout(() => {
      cancel();
      runInAction(work);
    }, milliseconds);
    const cancel = this.addCleanup(() => clearTimeout(timer));
    return cancel;
  }

  /** Like `setInterval`, but stops on unmount. Returns a function that cancels the timer. */
  runEvery(milliseconds: number, work: () => void): () => void {
    const timer = setInterval(() => runInAction(work), milliseconds);
    return this.addCleanup(() => clearInterval(timer));
  }

  /**
   * Calls `onTick` every second with the seconds left, down to 0. Based on the clock, because timers may
   * pause in the background.
   */
  countDown(seconds: number, onTick: (left: number) => void): () => void {
    let left = seconds;
    let endTime = Date.now() + seconds * 1000;
    const stop = this.runEvery(1000, () => {
      // Prevents a longer countdown if the user sets the clock back.
      endTime = Math.min(endTime, Date.now() + left * 1000);
      left = Math.max(0, Math.round((endTime - Date.now()) / 1000));
      if (left === 0) {
        stop();
      }
      onTick(left);
    });
    return stop;
  }

  /** Runs `stop` on unmount. Call the returned function to run it earlier. */
  addCleanup(stop: () => void): () => void {
    const runOnce = () => {
      if (this.cleanups.delete(runOnce)) {
        stop();
      }
    };
    this.cleanups.add(runOnce);
    if (this.isUnmounted) {
      runOnce();
    }
    return runOnce;
  }

  /**
   * The store's key in `RootStore`, for debugging. Undefined for stores that belong to a part of a screen.
   */
  protected get rootStoreKey(): string | undefined {
    return this.name.charAt(0).toLowerCase() + this.name.slice(1);
  }

  private registerInRootStore() {
    const { rootStoreKey } = this;
    if (rootStoreKey) {
      RootStore[rootStoreKey] = this;
      this.addCleanup(() => {
        // Another screen of the same kind may have registered itself in the meantime.
        if (RootStore[rootStoreKey] === this) {
          delete RootStore[rootStoreKey];
        }
      });
    }
  }
}
