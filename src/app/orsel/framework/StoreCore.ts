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
  /** The screens before sign-in don't ask for the network until the user has agreed to the terms. */
  requireNetInfo: boolean;
}

/**
 * What a store last heard of the network. The next screen begins with it: a warning that comes a moment
 * later moves what somebody is about to touch.
 */
let wasConnectedLast = true;
/** When the phone lost its network; 0 while it has one. */
let disconnectedAt = 0;
/** Milliseconds in which answers may still come that were on their way by then. */
const IN_FLIGHT_MS = 10_000;

/**
 * A store lives as long as its screen. Whatever it listens to, waits for or repeats ends with the
 * screen, and all of it runs as an action, so that stores change their fields without ceremony.
 */
export abstract class StoreCore<View extends BaseComponent = BaseComponent> {
  /** The class's own name, which a release build shortens. */
  abstract readonly name: string;

  @observable accessor isNetwork = true;
  @observable accessor appStateActive = true;
  appCurrentState = 'active';
  /** No other screen lies above this one. */
  @observable accessor isFocused = true;
  readonly pendingTasks = new PendingTasks();

  /** The screen has gone. */
  isUnmounted = false;
  private view: View | undefined;
  private readonly cleanups = new Set<() => void>();

  /** Whether there is any use in news for the user. */
  get isVisible(): boolean {
    return this.isFocused && this.appStateActive;
  }

  /**
   * The user has gone elsewhere, or doesn't want to wait any more: what they have begun here must not open
   * over what they do now.
   */
  get hasUserLeft(): boolean {
    const isElsewhere = this.isUnmounted || !this.isFocused || this.view?.hasScreenAbove === true;
    return isElsewhere || this.pendingTasks.isInCancelledTask;
  }

  /** The screen, for going elsewhere and for pop-ups. */
  get pageView(): View {
    if (!this.view) {
      throw new Error(`${this.name} has no screen yet`);
    }
    return this.view;
  }

  setPageView(pageView: View): void {
    this.view = pageView;
  }

  /** Runs before the first render. */
  componentWillMount({ requireNetInfo }: MountOptions = { requireNetInfo: true }): void {
    this.registerInRootStore();
    if (requireNetInfo) {
      this.netInfoAddEvent();
    }
    this.addListener(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, (isConnected) => {
      if (Date.now() - disconnectedAt > IN_FLIGHT_MS) {
        this.setNetwork(isConnected);
      }
    });
    this.untilUnmount(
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
    for (const end of this.cleanups) {
      end();
    }
  }

  // For stores to fill.
  onConnectivityChange(_isConnected: boolean): void {}
  onAppStateChanged(): void {}
  /** The screen is in front again, after another one had covered it. */
  onReturn(): void {}

  /** Follows the network; for stores that were mounted without. */
  netInfoAddEvent(): void {
    this.setNetwork(wasConnectedLast);
    fetchConnectivity().then(
      ({ isConnected }) => this.setNetwork(isConnected),
      (failure) => Log_W('The network state is not known', failure),
    );
    this.untilUnmount(
      addConnectivityListener(({ isConnected }) =>
        runInAction(() => {
          disconnectedAt = isConnected ? 0 : Date.now();
          this.setNetwork(isConnected);
          this.onConnectivityChange(isConnected);
        }),
      ),
    );
  }

  @actionBound private setNetwork(isConnected: boolean) {
    wasConnectedLast = isConnected;
    this.isNetwork = isConnected;
  }

  // Also for the abilities that a store is made of, which end with it

  addListener<Name extends EventName>(
    event: Name,
    handler: (payload: EventPayloads[Name]) => void,
  ): () => void {
    return this.untilUnmount(
      AppEventBus.addListener(event, (payload) => runInAction(() => handler(payload))),
    );
  }

  /**
   * Asks `takes` at Android's back key, as long as the screen is in front and no pop-up has a use for the key.
   * Without a true answer the screen closes.
   */
  addBackKeyListener(handler: () => boolean): void {
    this.untilUnmount(
      addBackKeyListener(() => this.isFocused && (overlayStack.handleBackKey() || handler())),
    );
  }

  /** Runs `work` once, unless the screen goes first. Gives back the function that calls it off. */
  runAfter(milliseconds: number, work: () => void): () => void {
    const timer = setTimeout(() => {
      cancel();
      runInAction(work);
    }, milliseconds);
    const cancel = this.untilUnmount(() => clearTimeout(timer));
    return cancel;
  }

  /** Repeats `work` until the screen goes or the function that it gives back is called. */
  runEvery(milliseconds: number, work: () => void): () => void {
    const timer = setInterval(() => runInAction(work), milliseconds);
    return this.untilUnmount(() => clearInterval(timer));
  }

  /**
   * Tells the seconds left, once a second and down to 0. It goes by the clock: ticks may stand still
   * while the app is in the background.
   */
  countDown(seconds: number, onTick: (left: number) => void): () => void {
    let left = seconds;
    let end = Date.now() + seconds * 1000;
    const stop = this.runEvery(1000, () => {
      // Nobody waits longer because the clock was set back.
      end = Math.min(end, Date.now() + left * 1000);
      left = Math.max(0, Math.round((end - Date.now()) / 1000));
      if (left === 0) {
        stop();
      }
      onTick(left);
    });
    return stop;
  }

  /** Ends something with the screen, or before it by the function that comes back. */
  untilUnmount(stop: () => void): () => void {
    const end = () => {
      if (this.cleanups.delete(end)) {
        stop();
      }
    };
    this.cleanups.add(end);
    if (this.isUnmounted) {
      end();
    }
    return end;
  }

  /** Its place among the open stores; a part of a screen has none. */
  protected get rootStoreKey(): string | undefined {
    return this.name.charAt(0).toLowerCase() + this.name.slice(1);
  }

  private registerInRootStore() {
    const { rootStoreKey } = this;
    if (rootStoreKey) {
      RootStore[rootStoreKey] = this;
      this.untilUnmount(() => {
        // A second screen of the same kind may be open above.
        if (RootStore[rootStoreKey] === this) {
          delete RootStore[rootStoreKey];
        }
      });
    }
  }
}
