import type { Clock } from './Clock';

export type EventKind =
  // What the phone received.
  | 'sms'
  | 'push'
  // What the app handed to the phone: an address to open, a text to share or to copy.
  | 'link'
  | 'share'
  | 'clipboard'
  // The app was closed, or has to start again.
  | 'app'
  // Whatever else happened around the phone.
  | 'world'
  // A request to the cloud, and how it ended.
  | 'call'
  // Something was asked that the simulator can't do yet, or that is wrong.
  | 'trouble';

export interface EventDetails {
  readonly kind: EventKind;
  readonly title: string;
  readonly text?: string;
  /** The code that an SMS brings. */
  readonly code?: string;
  /** Where an opened link leads. */
  readonly url?: string;
  /** What the app is told when the person taps this notification. */
  readonly notice?: string;
  /** What becomes of the app. */
  readonly app?: 'closed' | 'restart';
}

export interface WorldEvent extends EventDetails {
  readonly id: number;
  readonly time: number;
}

const MAX_EVENTS = 500;
const WAIT_TIMEOUT_MS = 20_000;

/** All that happened in a world, oldest first. The page for people and the tests read it. */
export class EventLog {
  private events: readonly WorldEvent[] = [];
  /** Begins with the time, so that a page can tell what it has seen when the world begins anew. */
  lastId = Date.now();
  private readonly listeners = new Set<(event: WorldEvent) => void>();
  private readonly awaited = new Set<number>();

  constructor(private readonly clock: Clock) {}

  add(happening: EventDetails): WorldEvent {
    this.lastId += 1;
    const event = { id: this.lastId, time: this.clock.now(), ...happening };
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
   * The next event of a kind that `next` has not given yet. It may have happened already, so a test
   * acts first and then asks what came of it.
   */
  next(kind: EventKind, fits: (event: WorldEvent) => boolean = () => true): Promise<WorldEvent> {
    const wanted = (event: WorldEvent) =>
      event.kind === kind && !this.awaited.has(event.id) && fits(event);
    const there = this.events.find(wanted);
    if (there) {
      this.awaited.add(there.id);
      return Promise.resolve(there);
    }
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        stop();
        reject(new Error(`No such "${kind}" event came. There were: ${this.summary()}`));
      }, WAIT_TIMEOUT_MS);
      const stop = this.listen((event) => {
        if (!wanted(event)) {
          return;
        }
        this.awaited.add(event.id);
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
