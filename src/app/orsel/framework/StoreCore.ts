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
import { Ways } from './PendingTasks';

interface MountOptions {
  /** The screens before sign-in don't ask for the network until the user has agreed to the terms. */
  requireNetInfo: boolean;
}

/**
 * What a store last heard of the network. The next screen begins with it: a warning that comes a moment
 * later moves what somebody is about to touch.
 */
let wasConnected = true;
/** When the phone lost its network; 0 while it has one. */
let lostAt = 0;
/** Milliseconds in which answers may still come that were on their way by then. */
const LATE = 10_000;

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
  @observable accessor isInFront = true;
  readonly ways = new Ways();

  /** The screen has gone. */
  hasEnded = false;
  private view: View | undefined;
  private readonly endings = new Set<() => void>();

  /** Whether there is any use in news for the user. */
  get isSeen(): boolean {
    return this.isInFront && this.appStateActive;
  }

  /**
   * The user has gone elsewhere, or doesn't want to wait any more: what they have begun here must not open
   * over what they do now.
   */
  get isLeft(): boolean {
    const isElsewhere = this.hasEnded || !this.isInFront || this.view?.hasScreenAbove === true;
    return isElsewhere || this.ways.isGivenUp;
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
    this.enterRootStore();
    if (requireNetInfo) {
      this.netInfoAddEvent();
    }
    this.addListener(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, (isConnected) => {
      if (Date.now() - lostAt > LATE) {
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
    this.hasEnded = true;
    for (const end of this.endings) {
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
    this.setNetwork(wasConnected);
    fetchConnectivity().then(
      ({ isConnected }) => this.setNetwork(isConnected),
      (failure) => Log_W('The network state is not known', failure),
    );
    this.untilUnmount(
      addConnectivityListener(({ isConnected }) =>
        runInAction(() => {
          lostAt = isConnected ? 0 : Date.now();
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
  addBackKeyListener(takes: () => boolean): void {
    this.untilUnmount(
      addBackKeyListener(() => this.isInFront && (overlayStack.takeBackKey() || takes())),
    );
  }

  /** Runs `work` once, unless the screen goes first. Gives back the function that calls it off. */
  after(milliseconds: number, work: () => void): () => void {
    const timer = setTimeout(() => {
      callOff();
      runInAction(work);
    }, milliseconds);
    const callOff = this.untilUnmount(() => clearTimeout(timer));
    return callOff;
  }

  /** Repeats `work` until the screen goes or the function that it gives back is called. */
  every(milliseconds: number, work: () => void): () => void {
    const timer = setInterval(() => runInAction(work), milliseconds);
    return this.untilUnmount(() => clearInterval(timer));
  }

  /**
   * Tells the seconds left, once a second and down to 0. It goes by the clock: ticks may stand still
   * while the app is in the background.
   */
  countDown(seconds: number, onSecond: (left: number) => void): () => void {
    let left = seconds;
    let end = Date.now() + seconds * 1000;
    const stop = this.every(1000, () => {
      // Nobody waits longer because the clock was set back.
      end = Math.min(end, Date.now() + left * 1000);
      left = Math.max(0, Math.round((end - Date.now()) / 1000));
      if (left === 0) {
        stop();
      }
      onSecond(left);
    });
    return stop;
  }

  /** Ends something with the screen, or before it by the function that comes back. */
  untilUnmount(stop: () => void): () => void {
    const end = () => {
      if (this.endings.delete(end)) {
        stop();
      }
    };
    this.endings.add(end);
    if (this.hasEnded) {
      end();
    }
    return end;
  }

  /** Its place among the open stores; a part of a screen has none. */
  protected get slot(): string | undefined {
    return this.name.charAt(0).toLowerCase() + this.name.slice(1);
  }

  private enterRootStore() {
    const { slot } = this;
    if (slot) {
      RootStore[slot] = this;
      this.untilUnmount(() => {
        // A second screen of the same kind may be open above.
        if (RootStore[slot] === this) {
          delete RootStore[slot];
        }
      });
    }
  }
}
