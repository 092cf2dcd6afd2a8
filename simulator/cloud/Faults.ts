import { perWorld } from '../world/perWorld';

/** What can go wrong with a call; several at once where that makes sense. */
export interface Fault {
  /** Answers that many ms late. */
  readonly delay?: number;
  /** Refuses with this code of the envelope, and with this data. */
  readonly code?: number;
  readonly data?: unknown;
  /** Fails with this HTTP status. */
  readonly status?: number;
  /** Answers something that is no JSON. */
  readonly nonsense?: boolean;
  /** Takes the request and never answers. */
  readonly silent?: boolean;
  /** Does what it is asked for, and the connection breaks before the answer. */
  readonly cut?: boolean;
  /** Can't be reached. */
  readonly unreachable?: boolean;
  /** For that many requests only. */
  readonly times?: number;
}

/** The faults switched on in a world, by the name of the call, or for all calls. */
export class Faults {
  private readonly faults = new Map<string, Fault>();

  /** `call` is the name in the call tables ("AUTHENTICATE_LOGIN"), or "all". */
  set(call: string, fault: Fault) {
    this.faults.set(call, fault);
  }

  clear(call?: string) {
    if (call) {
      this.faults.delete(call);
    } else {
      this.faults.clear();
    }
  }

  get(call: string): Fault | undefined {
    return this.faults.get(call);
  }

  /** What this request meets. */
  consume(call: string): Fault {
    const name = this.faults.has(call) ? call : 'all';
    const fault = this.faults.get(name);
    if (!fault) {
      return {};
    }
    if (fault.times === 1) {
      this.faults.delete(name);
    } else if (fault.times) {
      this.faults.set(name, { ...fault, times: fault.times - 1 });
    }
    return fault;
  }
}

export const faults = perWorld(() => new Faults());
