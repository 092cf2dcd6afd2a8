import type { Clock } from './Clock';

export type EventKind =
  // Received by the phone.
  | 'sms'
  | 'push'
  // Passed from the app to the phone: a URL to open, or a text to share or copy.
  | 'link'
  | 'share'
  | 'clipboard'
  // The app was closed or has to restart.
  | 'app'
  // Other events, for example at a lock.
  | 'world'
  // A request to the cloud, with its result.
  | 'call'
  // A request that is wrong, or that the simulator doesn't support yet.
  | 'trouble';

export interface EventDetails {
  readonly kind: EventKind;
  readonly title: string;
  readonly text?: string;
  /** The code in an SMS. */
  readonly code?: string;
  readonly url?: string;
  /** Sent to the app when the user taps the notification. */
  readonly notice?: string;
  /** Tells the panel on the simulator's page to close or restart the app. */
  readonly app?: 'closed' | 'restart';
}

export interface WorldEvent extends EventDetails {
  readonly id: number;
  readonly time: number;
}

const MAX_EVENTS = 500;
const WAIT_TIMEOUT_MS = 20_000;

/** The latest events in a world, oldest first. The panel and the tests read them. */
export class EventLog {
  private events: readonly WorldEvent[] = [];
  /**
   * Starts with the current time, so that IDs also rise when the world is reset. After a reconnect, the panel
   * only receives events with a higher ID than its last one.
   */
  lastId = Date.now();
  private readonly listeners = new Set<(event: WorldEvent) => void>();
  private readonly returnedIds = new Set<number>();

  constructor(private readonly clock: Clock) {}

  add(details: EventDetails): WorldEvent {
    this.lastId += 1;
    const event = { id: this.lastId, time: this.clock.now(), ...details };
    this.events = [...this.events.slice(-MAX_EVENTS), event];
    for (const listener of [...this.listeners]) {
      listener(event);
    }
    return event;
  }

  all(kind?: EventKind): readonly WorldEvent[] {
    return kind ? this.events.filter((event) => event.kind === kind) : this.events;
  }

  listen(listener: (event: WorldEvent) => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  /**
   * Returns the next event of this kind that no earlier call has returned. The event may already have
   * happened, so a test can first do something and then wait for the result.
   */
  next(kind: EventKind, matches: (event: WorldEvent) => boolean = () => true): Promise<WorldEvent> {
    const isMatch = (event: WorldEvent) =>
      event.kind === kind && !this.returnedIds.has(event.id) && matches(event);
    const existing = this.events.find(isMatch);
    if (existing) {
      this.returnedIds.add(existing.id);
      return Promise.resolve(existing);
    }
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        stop();
        reject(new Error(`No "${kind}" event with these properties. Events: ${this.summary()}`));
      }, WAIT_TIMEOUT_MS);
      const stop = this.listen((event) => {
        if (!isMatch(event)) {
          return;
        }
        this.returnedIds.add(event.id);
        clearTimeout(timer);
        stop();
        resolve(event);
      });
    });
  }

  private summary() {
    return this.events.map(({ kind, title }) => `${kind} "${title}"`).join(', ') || 'none';
  }
}
