import type { PhoneCall, PhoneMessage, SimulatedPhone } from './protocol';
import type { WorldAddress } from './world';

interface PendingCall {
  resolve(value: unknown): void;
  reject(reason: Error): void;
  /** Rejects too, but without a complaint where nobody waits for the answer. */
  abandon(reason: Error): void;
}

type Handler = (payload: unknown) => void;

/** They outlive a connection: services subscribe once and keep to it. */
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
    : ignoreRejection(Promise.reject(new Error(`No simulated phone for ${module}.${operation}`)));
}

export function addPhoneListener(module: string, event: string, handler: Handler): () => void {
  const key = `${module}.${event}`;
  const registered = handlers.get(key) ?? new Set();
  handlers.set(key, registered);
  // A function of its own for each subscription, so that the same handler can stand there twice.
  const subscriber: Handler = (payload) => handler(payload);
  registered.add(subscriber);
  return () => registered.delete(subscriber);
}

class PhoneConnection {
  /** Resolves when the phone has told who it is. */
  readonly phone: Promise<SimulatedPhone>;
  private readonly socket: WebSocket;
  private readonly pendingCalls = new Map<number, PendingCall>();
  private lastId = 0;
  private end: Error | undefined;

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
      // Node throws an error that nobody hears; the close that follows tells it.
      this.socket.onerror = () => undefined;
      this.socket.onclose = () => {
        const reason = new Error(`The simulated phone at ${url} does not answer`);
        if (!this.end) {
          console.error(reason.message);
        }
        this.finish(reason);
        reject(reason);
      };
    });
  }

  call(module: string, operation: string, args: unknown[]): Promise<unknown> {
    if (this.end) {
      return ignoreRejection(Promise.reject(this.end));
    }
    this.lastId += 1;
    const call: PhoneCall = { id: this.lastId, module, operation, args };
    const answer = new Promise<unknown>((resolve, reject) => {
      const abandon = (reason: Error) => {
        reject(reason);
        ignoreRejection(answer);
      };
      this.pendingCalls.set(call.id, { resolve, reject, abandon });
    });
    this.socket.send(JSON.stringify(call));
    return answer;
  }

  close() {
    this.finish(new Error('The app has left this simulated phone'));
    this.socket.close();
  }

  private finish(reason: Error) {
    this.end ??= reason;
    for (const call of this.pendingCalls.values()) {
      call.abandon(this.end);
    }
    this.pendingCalls.clear();
  }

  private handleMessage(message: Exclude<PhoneMessage, { phone: SimulatedPhone }>) {
    if (this.end) {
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

/** An operation that gives nothing is not waited for; a lost connection is told once, not by each. */
function ignoreRejection<T>(answer: Promise<T>): Promise<T> {
  answer.catch(() => undefined);
  return answer;
}
