import { join } from 'node:path';
import type { Script } from 'node:vm';
import { loadParts } from '@simulator/loadParts';
import type { World } from '@simulator/world/World';
import { Engine } from './Engine';
import { Emitter, NativeModuleMock, type PhoneContext } from './NativeModuleMock';
import { simulatedModules } from './simulatedModules';
import { type View, Views } from './Views';

interface Start {
  /** Several phones may run the same one: it is read only once. */
  readonly bundle: Script;
  /** The name under which the bundle registers its root component. */
  readonly component?: string;
  readonly world: World;
  /** The origin of the simulator that holds it. */
  readonly simulator: string;
  /** Hears what the app warns of, and what ends it. */
  complain(...words: unknown[]): void;
  /** Hears what a view is told to do. */
  hearCommand?(view: View, command: string, args: unknown[]): void;
}

export interface RunningApp {
  readonly views: Views;
  /** How many of the bundle's modules have run. */
  readonly modulesRun: number;
  end(): void;
}

/** What the phone calls in the app (react-native's registerCallableModule.js), by name. */
type Callable = Record<string, (...args: unknown[]) => void>;

const parts = new Map(
  loadParts(join(__dirname, 'parts'), NativeModuleMock).map((part) => [part.name, part]),
);

/**
 * Starts the app on the phone of a world. The app finds there what React Native and its packages have on a
 * phone; a package whose native part is missing in parts/ says so by itself.
 */
export function startApp({
  bundle,
  component = 'CaldenIotClient',
  world,
  simulator,
  complain,
  hearCommand = () => undefined,
}: Start): RunningApp {
  const { launchProperties, os } = world.phone.handleAppStart();
  const engine = new Engine(world.clock, complain);
  const callable = new Map<string, () => Callable>();
  const call = engine.guarded((module: string, operation: string, ...args: unknown[]) =>
    callable
      .get(module)?.()
      [operation]?.(...args),
  );
  const phone: PhoneContext = {
    world,
    os,
    simulator,
    global: engine.global,
    module: simulatedModules(world, engine.guarded),
    emit: (event, payload) => call('RCTDeviceEventEmitter', 'emit', event, payload),
    guarded: engine.guarded,
  };
  const views: Views = new Views({
    guarded: engine.guarded,
    hearCommand,
    show(view) {
      const own = parts.get(view.kind.replace('ViewManagerAdapter_', ''))?.view;
      own?.show(phone, view.props, (event, payload) => views.raise(view, event, payload));
    },
  });
  const modules = modulesFor(phone);
  Object.assign(engine.global, {
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: () => Callable) => callable.set(name, get),
    RN$handleException: engine.handle,
    nativeFabricUIManager: views.manager,
    __turboModuleProxy: (name: string) => modules[name],
    nativeModuleProxy: modules,
    expo: { ...expoClasses, modules, getViewConfig },
    // React Native asks the phone for more about its views, and has all of it already.
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
    __nativeComponentRegistry__hasComponent: () => true,
  });
  // This one tells of the back key, whoever asks for it.
  Reflect.get(modules, 'DeviceEventManager');
  engine.run(bundle);
  const start = { rootTag: 1, initialProps: launchProperties, fabric: true };
  call('AppRegistry', 'runApplication', component, start);
  return {
    views,
    get modulesRun() {
      return engine.modulesRun;
    },
    end: () => engine.end(),
  };
}

/** Each native part is made when the app first looks for it. */
function modulesFor(phone: PhoneContext): Record<string, object | undefined> {
  const made = new Map<unknown, object | undefined>();
  return new Proxy(
    {},
    {
      get(_, name) {
        if (!made.has(name)) {
          made.set(name, parts.get(String(name))?.make(phone));
        }
        return made.get(name);
      },
    },
  );
}

const expoClasses = {
  EventEmitter: Emitter,
  NativeModule: Emitter,
  SharedObject: Emitter,
  SharedRef: Emitter,
};

/** What React has to hand over to the view of an Expo module, and may hear from it. */
function getViewConfig(module: string) {
  const { attributes = [], events = [] } = parts.get(module)?.view ?? {};
  return {
    validAttributes: Object.fromEntries(attributes.map((name) => [name, true])),
    directEventTypes: Object.fromEntries(
      events.map((name) => [`top${name}`, { registrationName: `on${name}` }]),
    ),
  };
}
