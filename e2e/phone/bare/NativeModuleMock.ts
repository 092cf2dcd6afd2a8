import type { NativeModule } from '@platform/nativeModule.types';
import type { PhoneFacilities, PhoneFacilityEvents } from '@platform/simulated/facilities.types';
import type { World } from '@simulator/world/World';

/** What a native part has around it. */
export interface PhoneContext {
  readonly world: World;
  readonly os: 'android' | 'ios';
  /** The origin of the simulator that holds the world. */
  readonly simulator: string;
  /** The app's global object. */
  readonly global: Record<string, unknown>;
  /** One of the simulated phone's own modules. */
  module<Contract extends object, Events extends object>(
    name: string,
  ): NativeModule<Contract, Events>;
  /** Raises an event for the app, of React Native's kind. */
  emit(event: string, payload?: unknown): void;
  /** For a function of the app that is called later. */
  guarded<Args extends unknown[]>(work: (...args: Args) => unknown): (...args: Args) => void;
}

/** Something that every phone has, as the simulated one does it. */
export const facility = <Name extends keyof PhoneFacilities>(phone: PhoneContext, name: Name) =>
  phone.module<PhoneFacilities[Name], PhoneFacilityEvents[Name]>(name);

/** A view that does something by itself when it is shown. */
export interface NativeViewMock {
  /** What it has to know. */
  readonly attributes: readonly string[];
  /** What it raises: "Load" for `onLoad`. */
  readonly events: readonly string[];
  show(
    phone: PhoneContext,
    props: Readonly<Record<string, unknown>>,
    raise: (event: string, payload?: object) => void,
  ): void;
}

/** The native half of a package, under the name by which the JavaScript half looks for it. */
export class NativeModuleMock {
  constructor(
    readonly name: string,
    readonly make: (phone: PhoneContext) => object,
    readonly view?: NativeViewMock,
  ) {}
}

const noop = () => undefined;

/** A module of React Native's kind. Whatever operation is not named does nothing. */
export const reactModule = (name: string, make: (phone: PhoneContext) => object = () => ({})) =>
  new NativeModuleMock(
    name,
    (phone) =>
      new Proxy(make(phone), {
        // With a `then` it would be taken for a promise.
        get: (module, key) => (key in module || key === 'then' ? Reflect.get(module, key) : noop),
      }),
  );

type Listener = (...args: unknown[]) => void;

/** What all native objects of Expo's packages can do. */
export class Emitter {
  private readonly listeners = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener) {
    const all = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, all.add(listener));
    return { remove: () => this.removeListener(event, listener) };
  }

  removeListener(event: string, listener: Listener) {
    this.listeners.get(event)?.delete(listener);
  }

  removeAllListeners(event: string) {
    this.listeners.delete(event);
  }

  emit(event: string, ...args: unknown[]) {
    for (const listener of [...(this.listeners.get(event) ?? [])]) {
      listener(...args);
    }
  }

  release() {}
}

/** A module of Expo's kind. */
export const expoModule = (
  name: string,
  make: (phone: PhoneContext) => object,
  view?: NativeViewMock,
) => new NativeModuleMock(name, (phone) => Object.assign(new Emitter(), make(phone)), view);
