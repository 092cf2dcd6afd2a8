import type { PhoneCall, PhoneMessage, SimulatedPhone } from './protocol';
import type { WorldAddress } from './world';

interface PendingCall {
  resolve(value: unknown): void;
  reject(reason: Error): void;
  /** Rejects without causing an unhandled rejection if the call isn't awaited. */
  abandon(reason: Error): void;
}

type Handler = (payload: unknown) => void;

/** Kept when the connection changes: services subscribe only once. */
const handlers = new Map<string, Set<Handler>>();

let current: PhoneConnection | undefined;

export async function connectPhone(world: WorldAddress): Promise<SimulatedPhone> {
  disconnectPhone();
  const url = `${world.simulator.replace(/^http/, 'ws')}/worlds/${world.id}/phone`;
  const connection = new PhoneConnection(url);
  const phone = await connection.phone;
  current = connection;
  return phone;
}

export function disconnectPhone() {
  current?.close();
  current = undefined;
}

export function callPhone(module: string, operation: string, args: unknown[]): Promise<unknown> {
  return current
    ? current.call(module, operation, args)
    : preventUnhandledRejection(
        Promise.reject(new Error(`No simulated phone for ${module}.${operation}`)),
      );
}

export function addPhoneListener(module: string, event: string, handler: Handler): () => void {
  const key = `${module}.${event}`;
  const eventHandlers = handlers.get(key) ?? new Set();
  handlers.set(key, eventHandlers);
  // Wraps the handler, so that the same one can be registered twice.
  const listener: Handler = (payload) => handler(payload);
  eventHandlers.add(listener);
  return () => eventHandlers.delete(listener);
}

class PhoneConnection {
  /** Resolves when the phone has sent its properties. */
  readonly phone: Promise<SimulatedPhone>;
  private readonly socket: WebSocket;
  private readonly pendingCalls = new Map<number, PendingCall>();
  private lastId = 0;
  private closeReason: Error | undefined;

  constructor(url: string) {
    this.socket = new WebSocket(url);
    this.phone = new Promise((resolve, reject) => {
      this.socket.onmessage = ({ data }) => {
        const message: PhoneMessage = JSON.parse(String(data));
        if ('phone' in message) {
          resolve(message.phone);
        } else {
          this.handleMessage(message);
        }
      };
      // Without a handler, Node would throw. The close event that follows reports the error.
      this.socket.onerror = () => undefined;
      this.socket.onclose = () => {
        const reason = new Error(`The simulated phone at ${url} doesn't respond`);
        if (!this.closeReason) {
          console.error(reason.message);
        }
        this.rejectAllCalls(reason);
        reject(reason);
      };
    });
  }

  call(module: string, operation: string, args: unknown[]): Promise<unknown> {
    if (this.closeReason) {
      return preventUnhandledRejection(Promise.reject(this.closeReason));
    }
    this.lastId += 1;
    const call: PhoneCall = { id: this.lastId, module, operation, args };
    const result = new Promise<unknown>((resolve, reject) => {
      const abandon = (reason: Error) => {
        reject(reason);
        preventUnhandledRejection(result);
      };
      this.pendingCalls.set(call.id, { resolve, reject, abandon });
    });
    this.socket.send(JSON.stringify(call));
    return result;
  }

  close() {
    this.rejectAllCalls(new Error('The app has disconnected from this simulated phone'));
    this.socket.close();
  }

  private rejectAllCalls(reason: Error) {
    this.closeReason ??= reason;
    for (const call of this.pendingCalls.values()) {
      call.abandon(this.closeReason);
    }
    this.pendingCalls.clear();
  }

  private handleMessage(message: Exclude<PhoneMessage, { phone: SimulatedPhone }>) {
    if (this.closeReason) {
      return;
    }
    if ('event' in message) {
      for (const handler of [...(handlers.get(`${message.module}.${message.event}`) ?? [])]) {
        handler(message.payload);
      }
      return;
    }
    const call = this.pendingCalls.get(message.id);
    this.pendingCalls.delete(message.id);
    if ('error' in message) {
      const { code, message: text } = message.error;
      call?.reject(Object.assign(new Error(text), { code }));
    } else {
      call?.resolve(message.value);
    }
  }
}

/**
 * Callers often don't await calls without a result. After a lost connection, each of these calls would cause
 * an unhandled rejection, although the loss has already been logged.
 */
function preventUnhandledRejection<T>(result: Promise<T>): Promise<T> {
  result.catch(() => undefined);
  return result;
}
