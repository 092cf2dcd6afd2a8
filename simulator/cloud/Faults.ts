import { perWorld } from '../world/perWorld';

export interface Fault {
  /** Delays the response by this many milliseconds. */
  readonly delay?: number;
  /** Responds with this error code, and with `data`. */
  readonly code?: number;
  readonly data?: unknown;
  /** Responds with this HTTP status. */
  readonly status?: number;
  /** Responds with HTML instead of JSON. */
  readonly nonsense?: boolean;
  /** Processes the request, but never responds. */
  readonly silent?: boolean;
  /** Processes the request, but drops the connection before the response. */
  readonly cut?: boolean;
  /** Drops the connection without processing the request. */
  readonly unreachable?: boolean;
  /** Number of requests that fail. Default: all. */
  readonly times?: number;
}

/** The active faults by call name. The fault "all" applies to every call without a fault of its own. */
export class Faults {
  private readonly faults = new Map<string, Fault>();

  /** `call` is a name from the call tables, such as "AUTHENTICATE_LOGIN", or "all". */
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

  /** Returns the fault for a request, and removes it after `times` requests. */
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
