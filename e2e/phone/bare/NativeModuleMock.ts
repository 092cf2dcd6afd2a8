import type { NativeModule } from '@platform/nativeModule.types';
import type { PhoneFacilities, PhoneFacilityEvents } from '@platform/simulated/facilities.types';
import type { World } from '@simulator/world/World';

/** What a mock of a native module can access. */
export interface PhoneContext {
  readonly world: World;
  readonly os: 'android' | 'ios';
  readonly simulatorOrigin: string;
  /** The app's global object. */
  readonly global: Record<string, unknown>;
  /** Returns a module of the simulated phone. */
  module<Contract extends object, Events extends object>(
    name: string,
  ): NativeModule<Contract, Events>;
  /** Emits a React Native device event to the app. */
  emit(event: string, payload?: unknown): void;
  /**
   * Wraps a callback of the app that a mock calls later, so that an error in it counts as a crash of the app.
   */
  withCrashHandling<Args extends unknown[]>(
    work: (...args: Args) => unknown,
  ): (...args: Args) => void;
}

/** Returns a facility of the simulated phone, such as "Tcp" (see facilities.types.ts). */
export const facility = <Name extends keyof PhoneFacilities>(phone: PhoneContext, name: Name) =>
  phone.module<PhoneFacilities[Name], PhoneFacilityEvents[Name]>(name);

/** A native view that does something when it is shown, such as loading a picture. */
export interface NativeViewMock {
  /** Names of the props that React passes to the view. */
  readonly attributes: readonly string[];
  /** Names of the view's events. For "Load", `show` raises "topLoad", and React calls the prop `onLoad`. */
  readonly events: readonly string[];
  show(
    phone: PhoneContext,
    props: Readonly<Record<string, unknown>>,
    raise: (event: string, payload?: object) => void,
  ): void;
}

/** The native side of a package. The JavaScript side looks it up by `name`. */
export class NativeModuleMock {
  constructor(
    readonly name: string,
    readonly createModule: (phone: PhoneContext) => object,
    readonly view?: NativeViewMock,
  ) {}
}

const noop = () => undefined;

/** Mocks a React Native module. Functions that the mock doesn't define do nothing. */
export const reactModule = (
  name: string,
  createModule: (phone: PhoneContext) => object = () => ({}),
) =>
  new NativeModuleMock(
    name,
    (phone) =>
      new Proxy(createModule(phone), {
        // If `then` were a function, `await` would treat the module as a promise.
        get: (module, key) => (key in module || key === 'then' ? Reflect.get(module, key) : noop),
      }),
  );

type Listener = (...args: unknown[]) => void;

/**
 * Mocks the base class of all native objects in Expo packages. Also replaces native classes that a package
 * requires, but that the app never uses.
 */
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

export const expoModule = (
  name: string,
  createModule: (phone: PhoneContext) => object,
  view?: NativeViewMock,
) => new NativeModuleMock(name, (phone) => Object.assign(new Emitter(), createModule(phone)), view);
